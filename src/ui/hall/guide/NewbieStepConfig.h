#pragma once

#include <string>
#include <vector>

#include "data/records/Enumerations.h"
#include "engine/scene/Component.h"

// What the hall's guide says and points at, in the order in which its steps are considered.
class NewbieStepConfig : public Engine::Component {
public:
    // A dialogue, and the button that it points at.
    struct NewbieIntroduceData {
        std::string Description = "小步骤描述";             // for authors
        std::string LocalizationKey = "LocalizedStringKey"; // key of the text, and name of its voice
        std::string UIControlPath;                          // "/Root/child/button"
        std::string AudioClipName;
        float DialogueWidth = 800;
        bool IsForce = true;          // only the button leads on; else a tap anywhere does too
        bool IsOnlyDialogue = false;  // without a button
        bool InheritPosition = false; // such a dialogue stays where the last one was
        bool IsSavePoint = false;     // the server hears that the step is done
        std::string Head;             // in the atlas "crew"; "C_70101" without one
        std::string NPCName = "NPC";  // key of the speaker's name
    };
    struct NewbieStepData {
        bool Unfolded = false;                // for editors
        std::string Description = "步骤描述"; // for authors
        ClientNewbieStep Step{};
        std::vector<NewbieIntroduceData> StepPaths;
    };

    bool ShowSteps = false; // for editors
    std::vector<NewbieStepData> NewbieSteps;
};
