/*
 * Walks the system's list of interface addresses and looks for an IPv4 or IPv6 one on a running
 * interface other than loopback; a failed query counts as not connected.
 */
#include "platform/net/connection_state.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>

bool isNetworkConnected() {
    ifaddrs *addresses = nullptr;
    if (::getifaddrs(&addresses) != 0)
        return false;
    bool connected = false;
    for (const ifaddrs *each = addresses; each; each = each->ifa_next) {
        const bool running = (each->ifa_flags & IFF_RUNNING) && !(each->ifa_flags & IFF_LOOPBACK);
        // An interface may be listed without an address.
        const int family = each->ifa_addr ? each->ifa_addr->sa_family : AF_UNSPEC;
        connected |= running && (family == AF_INET || family == AF_INET6);
    }
    ::freeifaddrs(addresses);
    return connected;
}
