/*
 * Has espeak-ng speak a text, gathers its samples through a callback and makes them sound like
 * radio. The engine is started once and its voice stays chosen between calls, in static variables
 * without a lock for the voice, so calls must not overlap.
 */
#include "Speech.h"

#include <algorithm>
#include <stdexcept>

#include <espeak-ng/speak_lib.h>

#include "Signal.h"

namespace SoundTool {

namespace {

// Called with pieces of the speech while espeak_Synth runs, and with null samples at the end. The
// user data is the signal that Speak handed over; 0 means go on.
int Collect(short* samples, int count, espeak_EVENT* events) {
    Signal& signal = *static_cast<Signal*>(events->user_data);
    for (int i = 0; samples && i < count; ++i)
        signal.push_back(static_cast<float>(samples[i]) / 32768);
    return 0;
}

// Starts espeak-ng and gives the rate of its samples.
int Start() {
    const int rate = espeak_Initialize(AUDIO_OUTPUT_SYNCHRONOUS, 0, nullptr, espeakINITIALIZE_DONT_EXIT);
    if (rate <= 0) throw std::runtime_error("espeak-ng doesn't start");
    espeak_SetSynthCallback(&Collect);
    return rate;
}

void Choose(const std::string& voice) {
    static std::string chosen;
    if (voice == chosen) return;
    if (espeak_SetVoiceByName(voice.c_str()) != EE_OK)
        throw std::runtime_error("espeak-ng has no voice " + voice);
    // Set only after success, so a voice that failed is tried again next time.
    chosen = voice;
}

void PassRadioBand(Signal& signal, int rate) {
    Filter lower(320, rate), upper(3600, rate);
    for (float& value : signal)
        value = upper.Low(lower.High(value));
}

} // namespace

Engine::Wave Speak(const std::string& text, const Language& language, Speaker speaker, double peak) {
    static const int rate = Start();
    Choose(std::string(language.voice) + (speaker == Speaker::Male ? "+m3" : "+f3"));
    Signal signal;
    if (espeak_Synth(text.c_str(), text.size() + 1, 0, POS_CHARACTER, 0, espeakCHARS_UTF8, nullptr,
                     &signal) != EE_OK)
        throw std::runtime_error("espeak-ng can't say this");

    // If there are only zeros, nothing is left and Overdrive throws for silence.
    signal.erase(signal.begin(), std::ranges::find_if(signal, [](float value) { return value != 0; }));
    signal.resize(signal.size() + rate / 50); // for the filters to ring out
    PassRadioBand(signal, rate);
    Overdrive(signal, 2);
    // The overdrive adds overtones outside the band, so the band is cut out once more.
    PassRadioBand(signal, rate);
    TrimEnd(signal, rate);
    // Comes last, because the filters and the trimming change the peak.
    Normalise(signal, peak);
    return Engine::Wave::Of(signal, rate);
}

} // namespace SoundTool
