-- The patch code of both clients. It makes them run as Lua code what the service pushes as a table patch.

Accept, NeedApproval = 0, 1 -- of HandleType and StatusId
Service = class("Assets.Scripts.Service.ServiceUtil")
function Me() return class("PlayerData").Instance() end
function Battle() return class("Client.Battle.BattleManager").Instance end
function Tank(id) return Battle():GetTank(id) end
-- Notes by shooter: shots of other clients, hits reported to the server, and the damage that the server answers.
Shots, Comets, Clouds, Reports, Damages = {}, {}, {}, {}, {}
-- Notes by player, since buffs and summons may be over within seconds, before the test looks on a busy machine.
Buffs, Summons = {}, {}
function Note(notes, player, value)
    notes[player] = notes[player] or {}
    table.insert(notes[player], value)
end
function Has(notes, value)
    for _, each in ipairs(notes or {}) do
        if each == value then return true end
    end
    return false
end
patch("Client.Battle.BattleManager", "NotifyAddBuffs", function(self, player, added)
    for i = 1, #added do
        if player:BuffExist(added[i].id) then Note(Buffs, player:PlayerId(), added[i].id) end
    end
    return original("Client.Battle.BattleManager", "NotifyAddBuffs")(self, player, added)
end)
patch("Client.Battle.BattleManager", "AddGameObject", function(self, id, object)
    local master = self:GetNpcMasterId(id)
    if not Has(Summons[master], id) then Note(Summons, master, id) end
    return original("Client.Battle.BattleManager", "AddGameObject")(self, id, object)
end)
patch("Client.Battle.BattleManager", "StartBattle", function(self)
    original("Client.Battle.BattleManager", "StartBattle")(self)
    self.StopAI = true -- robots would join in
end)
for _, kind in ipairs({"Projectile", "Missile"}) do
    patch("Client.Tank.TankShots", "CreateRemote" .. kind, function(self, player, weapon, ...)
        Note(Shots, player, weapon)
        return original("Client.Tank.TankShots", "CreateRemote" .. kind)(self, player, weapon, ...)
    end)
end
patch("Client.Battle.BallisticMissile", "Launch", function(self)
    Note(Comets, self.PlayerId, true)
    return original("Client.Battle.BallisticMissile", "Launch")(self)
end)
patch("Client.Battle.SmokeGrenade", "Launch", function(self)
    Note(Clouds, self.PlayerId, true)
    return original("Client.Battle.SmokeGrenade", "Launch")(self)
end)
patch("Client.Tank.HitReport", "Send", function(report)
    Note(Reports, report.attack_player_id, true)
    return original("Client.Tank.HitReport", "Send")(report)
end)
patch("Client.Battle.BattleManager", "OnDamageNotify", function(self, packet)
    Note(Damages, packet.attack_player_id, packet.damage)
    return original("Client.Battle.BattleManager", "OnDamageNotify")(self, packet)
end)
function Lost(player) return Tank(player):MaxDurability() - Tank(player):Durability() end
function Last(notes) return notes and notes[#notes] or 0 end
-- Fires once the gun is on the player, and again when the shot only bounced off.
function HasHurt(player)
    local own, target = Tank(Me():Info().id), Tank(player)
    local gun = own:FireCtrl()
    if Last(Damages[Me():Info().id]) > 0 then return true end
    if component(own:GetObject(), "Client.Tank.TankLockController"):LockTank() ~= target then
        class("Client.CustomCamera.CameraManager").Instance:LookAtTargetOnce(target:Center(), true)
    elseif gun:IsTurretTurnReady() and gun:IsGunTurnReady() then
        class("NotificationCenter").DefaultCenter():PostNotification("OnFireButtonClicked")
    end
    return false
end
-- Releases all these skills at once. If several use one launcher, the last one's weapon is fired.
function Release(...)
    local own = Tank(Me():Info().id)
    local gun = own:FireCtrl()
    for _, id in ipairs({...}) do
        local skill = own:GetSkill(id)
        skill.LevelEffect.Anger = 0
        if gun:GetSkillWeapon(skill) then gun:SwitchToSkillWeapon(skill) end
        gun:PrepareSummonSkill(skill)
        gun:ReleaseSummonSkill(skill)
    end
end
function Simulates(player, count)
    local tanks = Battle():AllTanks()
    for i = 1, #tanks do
        if tanks[i]:tno():ownerID() == player then count = count - 1 end
    end
    return count == 0
end

patch("Assets.Scripts.Service.Callbacks.SystemCallback", "NotifyHotfixConfigChanged",
      function(self, config) assert(load(config.prototypes))() end)

function Say(kind, key, receiver, content)
    local line = new("Pb.TextMessage")
    line.channel = new("Pb.ChatChannel")
    line.channel.channel, line.channel.channel_key = kind, key
    line.receiver_id, line.content = receiver, content
    Service.SendChatMessage(line)
end
function Holds(lines, text)
    for i = 1, lines and #lines or 0 do
        if lines[i].SenderContent:find(text, 1, true) then return true end
    end
    return false
end
local heard = "" -- the hall takes the lines out of the list
patch("Assets.Scripts.Service.Callbacks.ChatCallback", "NotifyMessageAdded", function(self, pushed)
    for i = 1, #pushed.messages do heard = heard .. pushed.messages[i].content end
    Me().ChatData:AddMessages(pushed)
end)
function HearsInTheHall(text) return heard:find(text, 1, true) ~= nil end
