#include "tables/user_defined/link_token.h"

#include "foundation/lib_codes.h"
#include "foundation/stored_constants.h"
#include "platform/system/code_page_1250.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

const QString itemOpening = u"[[["_s, itemClosing = u"]]]"_s;

// The last one begins an encoded letter, which the reader would turn into any other, a bracket too.
QString withoutMarks(QString value) {
    const QString marks[] = {itemOpening, itemClosing, u"?Q?="_s};
    const auto isIn = [&](const QString &mark) { return value.contains(mark); };
    while (std::ranges::any_of(marks, isIn)) // taking one out may join the halves of another
        for (const QString &mark : marks)
            value.remove(mark);
    return value;
}

QString tokenItem(const QString &key, const QString &value) {
    return key + itemOpening + value + itemClosing;
}

} // namespace

void LinkToken::add(const QString &key, const QString &value) {
    items += tokenItem(key, withoutMarks(value));
}

void LinkToken::addScrambled(const QString &key, const QString &value) {
    items += tokenItem(key, CodeString(value));
}

QString LinkToken::encoded() const {
    const int checksum = GetCrc(toCodePage1250(items)) % linkCheckModulus;
    const QString whole = items + tokenItem(u"Cc3"_s, CodeString(QString::number(checksum)));
    QString token = QString::fromLatin1(WindowsToZVQStr(WindowsTo8859_2Str(whole)).toLatin1().toBase64());
    return token.replace(u'/', u"Kalmor1"_s).replace(u'+', u"Zaziro2"_s).replace(u'=', u"Kalmor3"_s);
}
