/*
 * Looks the name up in a short fixed list, with regard to case: "Fak" gives "VEZ_", "FAK" an empty
 * text.
 */
#include "legacy/data/sibling_prefixes.h"

QString GetSqlPrefix(const QString &ProgramName) {
    constexpr std::pair<QStringView, QStringView> prefixes[] = {
        {u"FK", u"ZIZ_"}, {u"Fak", u"VEZ_"}, {u"Pla", u"ZUD_"}};
    for (const auto &[program, prefix] : prefixes)
        if (program == ProgramName)
            return prefix.toString();
    return {};
}
