#include "personnel/civil_contracts/number_layout.h"

#include <algorithm>

namespace {

struct LetterRun {
    qsizetype at = -1, length = 0;
};

LetterRun firstRun(QStringView layout, QChar letter, qsizetype shortForm, qsizetype longForm) {
    bool quoted = false;
    for (qsizetype at = 0, length = 0; at < layout.size(); at += length) {
        for (length = 1;
             at + length < layout.size() && layout[at] == letter && layout[at + length] == letter;)
            ++length;
        if (layout[at] == u'"')
            quoted = !quoted;
        else if (!quoted && layout[at] == letter && (length == shortForm || length == longForm))
            return {at, length};
    }
    return {};
}

// Quoted, or the mask would take its zeros for places of the number.
void putDigits(QString &layout, LetterRun run, int value) {
    if (run.at >= 0)
        layout.replace(run.at, run.length,
                       u'\'' + QString::number(value).rightJustified(run.length, u'0') + u'\'');
}

} // namespace

QString layoutOn(QString layout, int year, int month) {
    const LetterRun yearRun = firstRun(layout, u'R', 2, 4);
    putDigits(layout, yearRun, yearRun.length == 2 ? year % 100 : year);
    putDigits(layout, firstRun(layout, u'M', 1, 2), month);
    return layout;
}

FreeNumbers freeNumbers(std::span<const int> taken, int first) {
    FreeNumbers free = {.FirstNr = first,
                        .LastNr = taken.empty() ? first : std::max(taken.back() + 1, first)};
    for (const int number : taken)
        if (number == free.FirstNr)
            ++free.FirstNr;
    return free;
}
