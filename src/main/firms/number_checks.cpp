#include "main/firms/number_checks.h"

#include "foundation/identifier_checks.h"
#include "foundation/lib_general.h"
#include "foundation/messages.h"
#include "foundation/my_lib_text.h"
#include "foundation/pesel.h"
#include "main/firms/account_numbers.h"
#include "platform/dataset/dataset.h"

using namespace Qt::StringLiterals;

void validateNipField(TField &nip) {
    if (!ValidateNIP(OnlyDigits(nip.AsString())))
        Lib::RaiseException(u"Niepoprawny numer NIP"_s);
}

void validatePeselField(TField &pesel) {
    if (!ValidatePESEL(pesel.AsString()))
        Lib::RaiseException(u"Niepoprawny numer PESEL"_s);
}

void takeBirthDateFromPesel(TField &pesel) {
    if (const std::optional<TDateTime> day = birthDateInPesel(pesel.AsString()))
        (*pesel.DataSet())[u"Data_urodzenia"].SetAsDateTime(*day);
}

void checkPersonalNumbers(TDataSet &people) {
    people[u"NIP"].OnValidate = validateNipField;
    people[u"PESEL"].OnValidate = validatePeselField;
    people[u"PESEL"].OnChange = takeBirthDateFromPesel;
}

void checkZusAccount(TDataSet &payer) {
    const QString fault = VerifyKontoZus(payer[u"KontoZus"].AsString(), payer[u"NIP"].AsString());
    if (fault.isEmpty())
        return;
    if (!fault.contains(u"NIP"))
        Lib::RaiseException(fault);
    confirmOrAbort(fault + u"\r\nZapisać mimo to?"_s);
}
