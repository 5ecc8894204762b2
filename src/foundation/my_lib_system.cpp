/*
 * Hands questions about services and the network to the platform layer, and shifts the luminance
 * of a colour by plain arithmetic. The modem routine asks the same network question again and
 * shows a message when the answer is no.
 */
#include "foundation/my_lib_system.h"

#include "foundation/messages.h"
#include "platform/net/connection_state.h"
#include "platform/system/service_state.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace Qt::StringLiterals;

int GetServiceState(const QString &machine, const QString &service) { return serviceState(machine, service); }

bool IsInternetConnected() { return isNetworkConnected(); }

bool ConnectToInternetByModem() {
    if (IsInternetConnected())
        return true;
    ErrorMsg(u"Brak połączenia z internetem"_s);
    return false;
}

// Hue and saturation stay when each channel keeps its distance from the luminance, measured by the room that
// the luminance leaves towards black or white.
int ChangeLuminance(int color, int luminance) {
    constexpr double full = 255, white = 240;
    const auto room = [](double light) { return std::min(light, full - light); };
    const std::array channels = {color & 0xFF, color >> 8 & 0xFF, color >> 16 & 0xFF};
    const double before = (std::ranges::min(channels) + std::ranges::max(channels)) / 2.0;
    const double after = std::clamp(luminance / white, 0.0, 1.0) * full;
    // Black and white leave no room, so the scale is 0 and each channel lands on the new luminance
    // itself: white at 120 gives 127.5, rounded to 128, in all three.
    const double scale = room(before) > 0 ? room(after) / room(before) : 0;
    int changed = 0;
    for (size_t i = 0; i < channels.size(); ++i)
        changed |= std::clamp(int(std::lround(after + (channels[i] - before) * scale)), 0, 0xFF) << 8 * i;
    return changed;
}
