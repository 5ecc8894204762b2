#include "main/firms/tax_office_codes.h"

#include "foundation/lib_general.h"
#include "main/data_file.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Its code and its title; none for an unknown code.
const QStringList *officeWith(const QString &code) {
    static const std::vector<QStringList> offices = rowsOfDataFile(u"tax_offices.tsv"_s);
    const auto found =
        std::ranges::find_if(offices, [&](const QStringList &office) { return office.first() == code; });
    return found == offices.end() ? nullptr : &*found;
}

} // namespace

QString GetKodNaczUrz(const QString &kod) {
    if (kod.isEmpty())
        Lib::RaiseException(u"Brak kodu urzędu skarbowego firmy"_s);
    const QStringList *office = officeWith(kod);
    if (!office)
        Lib::RaiseException(u"Brak kodu naczelnika urzędu skarbowego o kodzie "_s + kod);
    return office->join(u" - ");
}

QString GetKodUrzeduSkarbowego(const QString &kod, const QString &info) {
    if (kod.isEmpty())
        Lib::RaiseException(u"Brak kodu Urzędu Skarbowego %1."_s.arg(info));
    if (!officeWith(kod))
        Lib::RaiseException(u"Nieprawidłowy kod Urzędu Skarbowego %1 : %2."_s.arg(info, kod));
    return kod;
}
