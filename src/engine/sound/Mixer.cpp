#include "engine/sound/Mixer.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <future>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <thread>
#include <utility>

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "engine/sound/Wave.h"

namespace Engine {

namespace {

constexpr ALuint kNone = 0; // no source and no buffer has this name

// OpenAL's space is right-handed.
Vector3 Mirrored(const Vector3& point) { return {point.x, point.y, -point.z}; }

bool HasEnded(ALuint source) {
    ALint state = AL_STOPPED;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    return state == AL_STOPPED;
}

// A device with its context.
class Output {
public:
    // Takes the device. None when it gives no context.
    static std::unique_ptr<Output> On(ALCdevice* device, std::vector<ALCint> wishes = {}) {
        if (!device) return nullptr;
        // Without the limiter a few explosions at once are far beyond what a device can play.
        wishes.insert(wishes.end(), {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0});
        if (ALCcontext* const context = alcCreateContext(device, wishes.data()))
            return std::make_unique<Output>(device, context);
        alcCloseDevice(device);
        return nullptr;
    }
    // The output that the player has chosen for the whole machine.
    static std::unique_ptr<Output> OfMachine() { return On(alcOpenDevice(nullptr)); }

    Output(ALCdevice* device, ALCcontext* context) : device(device), context(context) {}
    ~Output() {
        alcDestroyContext(context);
        alcCloseDevice(device);
    }
    Output(const Output&) = delete;
    Output& operator=(const Output&) = delete;

    void Use() const { alcMakeContextCurrent(context); }
    bool IsLost() const {
        ALCint connected = ALC_TRUE;
        alcGetIntegerv(device, ALC_CONNECTED, 1, &connected);
        return connected == ALC_FALSE;
    }
    ALCdevice* Device() const { return device; }

private:
    ALCdevice* device;
    ALCcontext* context;
};

// Closes an output, and opens the next one if it is wanted. That takes a tenth of a second, which no frame
// has, and half a minute while the sound server hangs. So the thread is nobody's: not even the end of the
// program waits for it.
std::future<std::unique_ptr<Output>> InBackground(std::unique_ptr<Output> old, bool wantsNext) {
    std::packaged_task<std::unique_ptr<Output>()> task([old = std::move(old), wantsNext]() mutable {
        old.reset();
        return wantsNext ? Output::OfMachine() : nullptr;
    });
    std::future<std::unique_ptr<Output>> next = task.get_future();
    std::thread(std::move(task)).detach();
    return next;
}

void Ignore(const char*, int, const char*, int, const char*, ...) {}

// On a machine without a device OpenAL and ALSA would write ten lines into the player's terminal whenever it
// is asked for one.
void SilenceDrivers() {
    setenv("ALSOFT_LOGLEVEL", "0", 0);
    if (void* const set = dlsym(RTLD_DEFAULT, "snd_lib_error_set_handler"))
        reinterpret_cast<int (*)(decltype(&Ignore))>(set)(Ignore);
}

} // namespace

class Mixer::State {
public:
    // Without an output the mixer looks for the machine's.
    State(World& world, std::unique_ptr<Output> output)
        : world(world),
          sounds(world.Part<Sounds>()),
          output(std::move(output)) {}
    ~State();

    void Update();
    ALCdevice* Device() const { return output ? output->Device() : nullptr; }

private:
    static constexpr double kShortestPause = 2, kLongestPause = 30; // seconds

    // A sound from one of its starts to its end.
    struct Voice {
        Ptr<Sound> sound;
        int start = 0;
        ALuint source = kNone;
        bool isOver = false;
    };
    using TrackName = std::pair<std::string, std::string>; // player and playlist

    bool KeepOutput(); // false while another output is looked for
    void Clear();
    void UpdateListener();
    void UpdateVoices();
    void UpdateMusic();
    void Advance(Voice& voice);

    ALuint Buffer(const SoundClip& clip);
    // Makes a source without a place, which doesn't play yet. None when the clip has no file or all sources
    // are taken.
    ALuint NewSource(const SoundClip& clip);
    void Silence(ALuint source);

    World& world;
    Sounds& sounds;
    std::unique_ptr<Output> output;
    std::future<std::unique_ptr<Output>> nextOutput;
    double nextLook = 0, pause = kShortestPause;
    bool isNew = false; // whether the output is in its first frame
    std::map<const SoundClip*, ALuint> buffers;
    std::vector<Voice> voices;
    std::map<TrackName, ALuint> tracks;
    std::vector<ALuint> silenced;
};

// --- The output ---

// Waits half a second at most: a healthy sound server has closed the output by then.
Mixer::State::~State() {
    Clear();
    if (output) nextOutput = InBackground(std::move(output), false);
    if (nextOutput.valid()) nextOutput.wait_for(std::chrono::milliseconds(500));
}

// Looks for another output when one is lost: headphones are switched off, and sound servers start anew. A
// machine that has none is asked less often.
bool Mixer::State::KeepOutput() {
    if (nextOutput.valid()) {
        if (nextOutput.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
        output = nextOutput.get();
        isNew = true;
        if (!output && pause == kShortestPause)
            EngineLog::Normal("No sound device: the game goes on silently");
        pause = output ? kShortestPause : std::min(2 * pause, kLongestPause);
        nextLook = world.RealTime() + pause;
    }
    if (output && !output->IsLost()) return true;
    if (world.RealTime() < nextLook) return false;
    Clear();
    nextOutput = InBackground(std::move(output), true);
    return false;
}

// Music and loops begin anew on the next output.
void Mixer::State::Clear() {
    if (!output) return;
    output->Use();
    for (const Voice& voice : voices)
        Silence(voice.source);
    for (const auto& [name, source] : tracks)
        Silence(source);
    alDeleteSources(static_cast<ALsizei>(silenced.size()), silenced.data());
    for (const auto& [clip, buffer] : buffers)
        alDeleteBuffers(1, &buffer);
    alcMakeContextCurrent(nullptr);
    voices.clear();
    tracks.clear();
    silenced.clear();
    buffers.clear();
}

// --- A frame ---

void Mixer::State::Update() {
    if (!KeepOutput()) return;
    output->Use();
    alDeleteSources(static_cast<ALsizei>(silenced.size()), silenced.data());
    silenced.clear();
    UpdateListener();
    UpdateMusic();
    UpdateVoices();
}

// Without a camera the listener stays where the last one was.
void Mixer::State::UpdateListener() {
    const Ref<Camera> camera = Camera::Main(world);
    if (!camera) return;
    const Object& eye = *camera->GetObject();
    const Vector3 place = Mirrored(eye.Position()), forward = Mirrored(eye.Forward()),
                  up = Mirrored(eye.Up());
    const ALfloat facing[] = {forward.x, forward.y, forward.z, up.x, up.y, up.z};
    alListener3f(AL_POSITION, place.x, place.y, place.z);
    alListenerfv(AL_ORIENTATION, facing);
}

void Mixer::State::UpdateMusic() {
    std::map<TrackName, ALuint> before = std::exchange(tracks, {});
    for (const auto& [name, player] : sounds.MusicPlayers()) {
        for (const MusicPlayer::Track& track : player.Tracks()) {
            if (auto known = before.extract({name, track.playlist})) {
                alSourcef(known.mapped(), AL_GAIN, track.loudness);
                tracks.insert(std::move(known));
            } else if (const SoundClip* const clip = sounds.FindClip(track.playlist)) {
                const ALuint source = NewSource(*clip);
                if (source == kNone) continue;
                alSourcef(source, AL_GAIN, track.loudness);
                alSourcei(source, AL_LOOPING, AL_TRUE);
                alSourcePlay(source);
                tracks[{name, track.playlist}] = source;
            }
        }
    }
    for (const auto& [name, source] : before)
        Silence(source);
}

// The device's clock and the world's differ a little, and after a late frame much. So a sound that nobody
// stops is heard to its own end, and only once, whatever the world thinks of it by then. A new output leaves
// out what has begun without it: all shots of the last second at once would be a bang.
void Mixer::State::UpdateVoices() {
    std::erase_if(voices, [&](const Voice& voice) {
        const Sound& sound = *voice.sound;
        if (!sound.IsStopped() && sound.Starts() == voice.start && (!voice.isOver || sound.IsPlaying()))
            return false;
        Silence(voice.source);
        return true;
    });
    const bool leavesOut = std::exchange(isNew, false);
    for (const Ptr<Sound>& sound : sounds.Playing())
        if (std::ranges::find(voices, sound, &Voice::sound) == voices.end())
            voices.push_back({sound, sound->Starts(), kNone, leavesOut && !sound->IsWaiting()});
    for (Voice& voice : voices)
        if (!voice.sound->IsWaiting()) Advance(voice);
}

void Mixer::State::Advance(Voice& voice) {
    const Sound& sound = *voice.sound;
    if (voice.isOver && !sound.IsLooping()) return;
    const bool begins = voice.source == kNone;
    if (begins) voice.source = NewSource(sound.Clip());
    voice.isOver = voice.source == kNone || (!begins && HasEnded(voice.source));
    if (voice.isOver) {
        Silence(std::exchange(voice.source, kNone));
        return;
    }
    alSourcef(voice.source, AL_GAIN, sound.Gain());
    alSourcef(voice.source, AL_PITCH, sound.Pitch());
    alSourcei(voice.source, AL_LOOPING, sound.IsLooping());
    if (sound.HasPlace()) {
        const Vector3 place = Mirrored(sound.Place());
        alSourcei(voice.source, AL_SOURCE_RELATIVE, AL_FALSE);
        alSource3f(voice.source, AL_POSITION, place.x, place.y, place.z);
    }
    if (begins) alSourcePlay(voice.source);
}

// --- Buffers and sources ---

ALuint Mixer::State::Buffer(const SoundClip& clip) {
    const auto [entry, isNew] = buffers.emplace(&clip, kNone);
    ALuint& buffer = entry->second;
    if (!isNew) return buffer;
    const std::optional<Wave> wave =
        Wave::Decode(Files::Read(Files::Asset(std::string(Sounds::kFolder) + clip.file)).value_or(""));
    if (!wave) {
        EngineLog::Error("The sound {0} can't be read from '{1}'", clip.name, clip.file);
        return kNone;
    }
    alGenBuffers(1, &buffer);
    alBufferData(buffer, wave->channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, wave->samples.data(),
                 static_cast<ALsizei>(wave->Body().size()), wave->rate);
    return buffer;
}

ALuint Mixer::State::NewSource(const SoundClip& clip) {
    const ALuint buffer = Buffer(clip);
    ALuint source = kNone;
    if (buffer != kNone) alGenSources(1, &source);
    if (source == kNone) return kNone;
    alSourcei(source, AL_BUFFER, static_cast<ALint>(buffer));
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(source, AL_REFERENCE_DISTANCE, kNear);
    return source;
}

// A wave that is cut off would crack. OpenAL glides to a new gain, so the source stays for one more frame.
void Mixer::State::Silence(ALuint source) {
    if (source == kNone) return;
    alSourcef(source, AL_GAIN, 0);
    silenced.push_back(source);
}

// --- The mixer ---

std::unique_ptr<Mixer> Mixer::OnDevice(World& world) {
    SilenceDrivers();
    // Without this file the sound stays on the device that it began on, whatever the player chooses later.
    setenv("ALSOFT_CONF", Files::Asset("Sounds/OpenAL.conf").c_str(), 0);
    return std::unique_ptr<Mixer>(new Mixer(std::make_unique<State>(world, nullptr)));
}

std::unique_ptr<Mixer> Mixer::InMemory(World& world) {
    std::unique_ptr<Output> output = Output::On(alcLoopbackOpenDeviceSOFT(nullptr),
                                                {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT,
                                                 ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, kRate});
    if (!output) throw std::runtime_error("OpenAL can't mix into memory");
    return std::unique_ptr<Mixer>(new Mixer(std::make_unique<State>(world, std::move(output))));
}

Mixer::Mixer(std::unique_ptr<State> state) : state(std::move(state)) {}

Mixer::~Mixer() = default;

void Mixer::Update() { state->Update(); }

std::vector<float> Mixer::Mix(std::size_t moments) {
    std::vector<float> values(moments * 2);
    if (ALCdevice* const device = state->Device())
        alcRenderSamplesSOFT(device, values.data(), static_cast<ALCsizei>(moments));
    return values;
}

} // namespace Engine
