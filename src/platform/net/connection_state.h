#pragma once

// Whether this computer is connected to any network beside itself.
bool isNetworkConnected();
