#include "main/firms/branch_address.h"

namespace {

// With its carriage return; all of a text that has none.
QString firstLine(const QString &text) {
    const qsizetype end = text.indexOf(u'\r');
    return end < 0 ? text : text.first(end + 1);
}

// The word is followed by a sign and a blank.
QString behind(const QString &text, QStringView word) {
    const qsizetype start = text.indexOf(word);
    return start < 0 ? QString() : text.mid(start + word.size() + 2);
}

} // namespace

TDaneZusu branchAddressParts(const QString &address) {
    const QString street = firstLine(address);
    const QString rest = address.sliced(street.size()); // begins with the line feed
    const QString town = firstLine(rest);
    const QString telephones = behind(rest, u"Tel");
    return {.Ulica = street.contains(u"ul.") ? street.sliced(3) : street,
            .Miasto = town.mid(7),
            .KodPocztowy = town.mid(1, 6),
            .Telefon = telephones.section(telephones.contains(u',') ? u',' : u'\r', 0, 0),
            .Fax = behind(rest, u"Fax")};
}
