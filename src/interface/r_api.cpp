#include "interface/r_api.h"

#include "interface/api_guard.h"

using namespace MainVar;

bool RApi::GetLastError(QString &Value) {
    Value = std::exchange(mainLastError, {});
    return !Value.isEmpty();
}

bool RApi::GetLastInfo(QString &Value) {
    Value = std::exchange(mainLastInfo, {});
    return !Value.isEmpty();
}
