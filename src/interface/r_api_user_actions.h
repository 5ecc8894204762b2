#pragma once

#include <QString>

// Actions that users defined, started by a host.
namespace RApi {

bool TableAkcjeClick(int Handle, const QString &Name, bool Check);
bool DoPozUserAction(int PozUserActionIde, int Ide);

} // namespace RApi
