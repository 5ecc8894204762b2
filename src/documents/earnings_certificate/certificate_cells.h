#pragma once

#include "documents/engine/html.h"

// How certificates write what stands in their tables: a small heading above the highlighted value.

inline QString highlighted(const QString &data) {
    return QStringLiteral("#AON#") + html(data) + QStringLiteral("#AOF#");
}
inline QString smallHeading(const QString &data) {
    return QStringLiteral("#SON#%1<br>#SOF#").arg(html(data));
}
