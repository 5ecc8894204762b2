#pragma once

#include <QString>

namespace RApi {

void GetListaWalut(QString &Value);

} // namespace RApi
