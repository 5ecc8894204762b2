#include "main/firms/addresses.h"

#include "foundation/lib_general.h"
#include "platform/dataset/dataset.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView country = u"Kraj";
constexpr QStringView addressParts[] = {
    country,      u"Miejscowosc",  u"Gmina",  u"Powiat",  u"Wojewodztwo", u"Ulica", u"Nr_domu",
    u"Nr_lokalu", u"Kod_pocztowy", u"Poczta", u"Telefon", u"Fax",         u"E_mail"};
constexpr QStringView mainAddress = u"", residence = u"Z_", letters = u"K_";

// The country is a lookup, which follows its reference.
QString columnOf(QStringView prefix, QStringView part) {
    return (part == country ? u"X_I_%1%2"_s : u"%1%2"_s).arg(prefix, part);
}

// A number that is missing stays missing: 0 is a voivodeship.
void copyPart(const TField &source, TField &target) {
    const TFieldType type = source.DataType();
    if (isTextType(type))
        SetStringField(target, source.AsString());
    else if ((type == TFieldType::SmallInt || type == TFieldType::Integer) &&
             target.Value() != source.Value())
        target.SetValue(source.Value());
}

// Older rows hold 0 and 1 for the first two modes.
adrOps modeOfLetters(const TField &X_KOps) {
    switch (X_KOps.AsInteger()) {
    case 0:
    case adrKAsM:
        return adrKAsM;
    case 1:
    case adrKAsZ:
        return adrKAsZ;
    default:
        return adrKEditable;
    }
}

} // namespace

bool IsAdresFields(QStringView prefix, QStringView fieldName) {
    return fieldName.startsWith(prefix) &&
           std::ranges::find(addressParts, fieldName.sliced(prefix.size())) != std::end(addressParts);
}

void adresFieldsCopy(TDataSet &DataSet, QStringView fromPrefix, QStringView toPrefix) {
    for (const QStringView part : addressParts)
        copyPart(DataSet.FieldByName(columnOf(fromPrefix, part)),
                 DataSet.FieldByName(columnOf(toPrefix, part)));
}

void ChangeAdres(TDataSet &p_DataSet, adrOps p_AdresOps) {
    if (p_AdresOps == adrZAsM)
        adresFieldsCopy(p_DataSet, mainAddress, residence);
    else if (p_AdresOps == adrKAsM)
        adresFieldsCopy(p_DataSet, mainAddress, letters);
    else if (p_AdresOps == adrKAsZ)
        adresFieldsCopy(p_DataSet, residence, letters);
}

// A copy is a change too, so a change of the main address reaches the letters by way of the residence.
void keepAddressesInStep(const TField &changed) {
    if (changed.LookupDataSet)
        return;
    TDataSet &owner = *changed.DataSet();
    if (IsAdresFields(mainAddress, changed.FieldName) && owner[u"X_ZOps"].AsInteger() == adrZAsM)
        ChangeAdres(owner, adrZAsM);
    const adrOps mode = modeOfLetters(owner[u"X_KOps"]);
    if (IsAdresFields(mode == adrKAsZ ? residence : mainAddress, changed.FieldName))
        ChangeAdres(owner, mode);
}
