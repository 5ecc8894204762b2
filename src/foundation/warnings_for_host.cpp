/*
 * Keeps MainVar::mainLastError as the list of marked warnings for the host, without repeats. The
 * mark at its end tells warnings, which are joined, from an error, which is replaced.
 */
#include "foundation/warnings_for_host.h"

#include "foundation/main_var.h"

using namespace Qt::StringLiterals;

namespace {

const QString warningMark = u" (Ostrzeżenie)"_s, lineEnd = u"\r\n"_s;
constexpr qsizetype longestText = 2'000; // the guide for hosts has a buffer of 4096

// What the host hears beside a further text.
QString othersBeside(const QString &text) {
    const QString between = warningMark + lineEnd;
    QString others = MainVar::mainLastError;
    // Whole warnings go from the front: 1500 characters beside 900 exceed 2000, so the first is
    // cut. The last has no line end behind it and stays, however long.
    for (qsizetype end; others.size() + text.size() > longestText && (end = others.indexOf(between)) >= 0;)
        others.remove(0, end + between.size());
    return others;
}

QString joined(const QString &first, const QString &second) {
    return first.isEmpty() || second.isEmpty() ? first + second : first + lineEnd + second;
}

} // namespace

void addForHost(const QString &warning) {
    const QString text = warning + warningMark;
    QString &told = MainVar::mainLastError;
    if (!told.contains(text))
        told = told.endsWith(warningMark) ? joined(othersBeside(text), text) : text;
}

void putBeforeOthers(const QString &warnings) {
    if (!warnings.isEmpty() && !MainVar::mainLastError.contains(warnings))
        MainVar::mainLastError = joined(warnings, othersBeside(warnings));
}
