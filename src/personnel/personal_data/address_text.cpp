#include "personnel/personal_data/address_text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

QString streetWithPrefix(const QString &prefix, const QString &street) {
    static constexpr QStringView kinds[] = {u"ul.", u"al.",      u"aleja ", u"aleje ",
                                            u"os.", u"osiedle ", u"pl.",    u"plac "};
    const bool namesItsKind = std::ranges::any_of(
        kinds, [&](QStringView kind) { return street.startsWith(kind, Qt::CaseInsensitive); });
    return namesItsKind ? street : prefix + street;
}

QString addressText(const PostalAddress &address, const AddressStyle &style) {
    const bool abroad = !address.country.isEmpty() && address.country.toUpper() != u"POLSKA";
    const bool hasStreet = !address.street.isEmpty();
    const QString postTown = address.postOffice.isEmpty() ? address.locality : address.postOffice;
    if (!hasStreet && postTown.isEmpty())
        return {};

    QString text = address.locality;
    if (hasStreet)
        text =
            streetWithPrefix(abroad && !style.prefixAbroad ? QString() : style.streetPrefix, address.street);
    text += u' ' + address.houseAndFlat;
    if (hasStreet && postTown.toUpper() != address.locality.toUpper())
        text += u", "_s + address.locality;
    text += (style.html ? u"<BR>"_s : u", "_s) + address.postalCode + u' ' + postTown;
    if (abroad && style.countryAbroad)
        text += u", "_s + address.country;
    return text;
}
