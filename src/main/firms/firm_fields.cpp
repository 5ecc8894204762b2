#include "main/firms/firm_fields.h"

#include "foundation/lib_codes.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "main/firms/number_checks.h"
#include "platform/system/window_messages.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int qualifiedSignature = 0, authorisingData = 1; // EPodpis

void copyIntoEmpty(const TField &source, TField &target) {
    if (target.AsString().isEmpty())
        target.SetAsString(source.AsString());
}

// Only people have authorising data: a natural person, or the partners of a civil partnership.
bool isOfPeople(const TField &taxpayerKind) {
    return taxpayerKind.AsInteger() == 0 || taxpayerKind.AsInteger() == 1;
}

void FirmTNazwaChange(TField &name) {
    copyIntoEmpty(name, (*name.DataSet())[u"NazwaPelna"]);
    copyIntoEmpty(name, (*name.DataSet())[u"NazwaPelnaPIT"]);
}

void FirmTNazwa1Change(TField &firstLine) { copyIntoEmpty(firstLine, (*firstLine.DataSet())[u"NazwaPelna"]); }

void FirmTNazwa2Change(TField &secondLine) {
    if (TField &full = (*secondLine.DataSet())[u"NazwaPelna"];
        full.AsString() == (*secondLine.DataSet())[u"Nazwa_1"].AsString())
        full.SetAsString(full.AsString() + u' ' + secondLine.AsString());
}

void FirmTMiejscowoscChange(TField &town) { copyIntoEmpty(town, (*town.DataSet())[u"Poczta"]); }

void FirmTRodzajPodatnikaChange(TField &kind) {
    if (!isOfPeople(kind))
        (*kind.DataSet())[u"EPodpis"].SetAsInteger(qualifiedSignature);
}

void FirmTsrMPKChange(TField &costCentres) {
    if (!costCentres.AsBoolean())
        (*costCentres.DataSet())[u"srPMPK"].SetAsBoolean(false);
}

void FirmTPPKValidate(TField &percent) {
    if (percent.AsFloat() != 0 && percent.AsFloat() != 1.5)
        Lib::RaiseException(u"Podstawowa składka PPK może przyjąć wartość 0.0% lub 1.5%"_s);
}

void FirmTPPK_DodValidate(TField &percent) {
    if (percent.AsFloat() > 2.5)
        Lib::RaiseException(u"Dodatkowa składka PPK nie może być większa niż 2.5%"_s);
}

void enterSecret(TField &secret, const QString &text) {
    checkPasswordLetters(text);
    secret.SetAsString(CodeString(text));
}

void showSecret(TField &secret, QString &text, bool) { text = DecodeString(secret.AsString()); }

} // namespace

FirmFields::FirmFields() {
    FirmT[u"Nazwa"].OnChange = FirmTNazwaChange;
    FirmT[u"Nazwa_1"].OnChange = FirmTNazwa1Change;
    FirmT[u"Nazwa_2"].OnChange = FirmTNazwa2Change;
    FirmT[u"NazwaPelna"].OnChange = [this](TField &) {
        sendWindowMessage(FirmT->_LFormHandle, fullNameChangedMessage);
    };
    FirmT[u"Miejscowosc"].OnChange = FirmTMiejscowoscChange;
    FirmT[u"RodzajPodatnika"].OnChange = FirmTRodzajPodatnikaChange;
    FirmT[u"srMPK"].OnChange = FirmTsrMPKChange;
    FirmT[u"NIP"].OnValidate = validateNipField;
    FirmT[u"PPK"].OnValidate = FirmTPPKValidate;
    FirmT[u"PPK_Dod"].OnValidate = FirmTPPK_DodValidate;
    for (const QStringView name : {u"Password", u"HasloPUE", u"HasloZIP"}) {
        FirmT->FieldByName(name).OnSetText = enterSecret;
        FirmT->FieldByName(name).OnGetText = showSecret;
    }
    FirmT[u"EksportPPKHaslo"].OnSetText = enterSecret;
}

Variant FirmFields::FirmCfg(const QString &FieldName) {
    FirmT->Reopen();
    return FirmT->Locate(u"X_I"_s, MainVar::mainFirmaIde) ? FirmT->FieldByName(FieldName).Value() : QString();
}

bool FirmFields::IsPPKValid(bool PPM, TDateTime ADate) const {
    const DateParts asked = decodeDate(ADate);
    if (const TDateTime day = FirmT[u"PPK_D2"].AsDateTime(); day != 0) {
        const DateParts change = decodeDate(day);
        return change.year == asked.year && (PPM ? change.month >= asked.month : asked.month >= change.month);
    }
    if (const TDateTime day = FirmT[u"PPK_D0"].AsDateTime(); day != 0) {
        const DateParts change = decodeDate(day);
        return change.year == asked.year && (PPM ? change.month < asked.month : asked.month < change.month);
    }
    return FirmT[u"PPKPM"].AsBoolean() == PPM;
}

bool FirmFields::Autoryzacja() const {
    return FirmT[u"EPodpis"].AsInteger() == authorisingData && isOfPeople(FirmT[u"RodzajPodatnika"]);
}
