#pragma once

#include <QStringView>

namespace sqlserver::syntax {

// Where a node stands in the text of its batch.
struct SourceRange {
    int begin = 0;
    int end = 0; // behind the last character

    QStringView in(QStringView text) const { return text.sliced(begin, end - begin); }
};

// The line as the server counts it in its messages, from 1.
inline int lineAt(QStringView text, int offset) { return 1 + int(text.first(offset).count(u'\n')); }

} // namespace sqlserver::syntax
