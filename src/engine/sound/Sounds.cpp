/*
 * Turns names and ids into sounds and keeps those sounds for whoever makes them heard. A request
 * first finds its clip, reading the list of banks if that hasn't happened yet, then swaps it for
 * the one in the player's language, and Make wraps it in a sound. Start sets that sound up, plays
 * it and merges it with a twin. The volumes of the buses are kept apart and looked up when a
 * sound's gain is asked for.
 */
#include "engine/sound/Sounds.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/core/WordLine.h"
#include "engine/ui/Phrases.h"

namespace Engine {

Sounds::Sounds(World& world) : world(world) {}

// --- Banks ---

std::filesystem::path Sounds::Folder() { return Folders::Current().assets / kFolder; }

void Sounds::ReadBanks() {
    // The flag is set before the reading, so a list with a fault is logged once and not tried
    // again at each lookup.
    if (std::exchange(banksRead, true)) return;
    const std::filesystem::path file = Folder() / "list.txt";
    try {
        AddBank(Files::Read(file).value_or("")); // no list, no sounds
    } catch (const std::exception& error) {
        EngineLog::Error("{0}:{1}", file.string(), error.what());
    }
}

void Sounds::AddBank(std::string_view text) {
    WordLine::ReadEach(text, [this](WordLine& line) {
        SoundClip clip{line.Count(1, std::numeric_limits<int>::max()), line.Word(), line.Positive(),
                       line.Word()};
        if (!line.IsOver()) clip.file = line.Word();
        if (!line.IsOver()) clip.language = line.Word();
        // The clips are in a list because its elements stay where they are when more are added;
        // sounds and callers keep pointers to them.
        clips.push_back(std::move(clip));
    });
}

const SoundClip* Sounds::FindClip(std::string_view name) {
    ReadBanks();
    // With "step*" both "step" and "step_wood" fit. The order of the lines decides, so an exact
    // name must stand before a pattern that covers it.
    const auto clip = std::ranges::find_if(clips, [&](const SoundClip& each) {
        const std::string_view own = each.name;
        return own.ends_with('*') ? name.starts_with(own.substr(0, own.size() - 1)) : name == own;
    });
    return clip == clips.end() ? nullptr : Translated(*clip);
}

const SoundClip* Sounds::Translated(const SoundClip& clip) const {
    const std::string& language = Phrases::Language();
    // Translations share the id of their clip. Without one in this language the clip that was
    // found is used as it is.
    const auto spoken = std::ranges::find_if(clips, [&](const SoundClip& each) {
        return each.id == clip.id && !each.language.empty() && each.language == language;
    });
    return spoken == clips.end() ? &clip : &*spoken;
}

// --- Sounds ---

Ptr<Sound> Sounds::Make(const SoundClip* clip) {
    // Sweeps only when the limit is reached, and then sets it to twice what is left: 40 survivors
    // allow 80 before the next sweep, so its cost is spread over many calls. A count of 1 means
    // that nobody but this vector holds the sound; one that is held stays even when it is over,
    // since its owner may play it again.
    if (sounds.size() >= mostSounds) {
        std::erase_if(
            sounds, [](const Ptr<Sound>& old) { return old.Shared().use_count() == 1 && !old->IsPlaying(); });
        mostSounds = std::max(2 * sounds.size(), std::size_t{16});
    }
    if (clip) sounds.push_back(MakePtr<Sound>(world, *clip));
    return clip ? sounds.back() : nullptr;
}

Ptr<Sound> Sounds::Grab(std::string_view name) { return Make(FindClip(name)); }

Ptr<Sound> Sounds::Grab(int id) {
    ReadBanks();
    const auto clip = std::ranges::find(clips, id, &SoundClip::id);
    return Make(clip == clips.end() ? nullptr : Translated(*clip));
}

Ptr<Sound> Sounds::Start(Ptr<Sound> sound, const Vector3* place, float volume, float pitch, float delay) {
    if (!sound) return nullptr;
    if (place) sound->SetPlace(*place);
    sound->SetVolume(volume);
    sound->SetPitch(pitch);
    sound->Play(delay);
    // The search comes after Play because twins are compared by start time and pitch, which are
    // only set by then. Requests at 0.4 and 0.7 leave one sound at 0.7, and the second caller gets
    // the first one's sound.
    for (const Ptr<Sound>& other : sounds) {
        if (other == sound || !other->IsTwinOf(*sound)) continue;
        other->SetVolume(std::max(other->Volume(), volume));
        sound->Stop();
        return other;
    }
    return sound;
}

Ptr<Sound> Sounds::Play(std::string_view name, float volume, float pitch, float delay) {
    return Start(Grab(name), nullptr, volume, pitch, delay);
}

Ptr<Sound> Sounds::PlayAt(std::string_view name, const Vector3& place, float volume, float pitch,
                          float delay) {
    return Start(Grab(name), &place, volume, pitch, delay);
}

Ptr<Sound> Sounds::PlayAt(int id, const Vector3& place, float volume, float pitch, float delay) {
    return Start(Grab(id), &place, volume, pitch, delay);
}

void Sounds::StopAll() {
    for (const Ptr<Sound>& sound : sounds)
        sound->Stop();
}

std::vector<Ptr<Sound>> Sounds::Playing() const {
    std::vector<Ptr<Sound>> found;
    // Sounds that still wait for their delay are among them.
    std::ranges::copy_if(sounds, std::back_inserter(found),
                         [](const auto& sound) { return sound->IsPlaying(); });
    return found;
}

bool Sounds::IsPlaying(std::string_view name) const {
    return std::ranges::any_of(
        sounds, [&](const Ptr<Sound>& sound) { return sound->Clip().name == name && sound->IsPlaying(); });
}

// --- Volumes and music ---

float Sounds::BusVolume(std::string_view bus) const {
    const float* const volume = buses.Find(std::string(bus));
    return volume ? *volume : 1;
}

void Sounds::SetBusVolume(std::string_view bus, float volume) {
    // A value that isn't a number fails the comparison and becomes 0, like a negative one.
    buses.Set(std::string(bus), volume > 0 ? std::min(volume, 1.0f) : 0);
}

MusicPlayer& Sounds::Music(std::string_view name) {
    const std::string key(name);
    players.Add(key, MusicPlayer(world));
    return players.At(key);
}

} // namespace Engine
