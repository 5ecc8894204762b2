#include "main/firms/firm_fields.h"

#include "foundation/lib_codes.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "main/firms/number_checks.h"
#include "platform/system/window_messages.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int fullNameChangedMessage = 1024 + 31;
constexpr int qualifiedSignature = 0, authorisingData = 1; // EPodpis

TField &beside(const TField &field, QStringView name) { return field.DataSet()->FieldByName(name); }

void copyIntoEmpty(const TField &source, QStringView name) {
    if (TField &target = beside(source, name); target.AsString().isEmpty())
        target.SetAsString(source.AsString());
}

// Only people have authorising data: a natural person, or the partners of a civil partnership.
bool isOfPeople(const TField &taxpayerKind) {
    return taxpayerKind.AsInteger() == 0 || taxpayerKind.AsInteger() == 1;
}

void FirmTNazwaChange(TField &name) {
    copyIntoEmpty(name, u"NazwaPelna");
    copyIntoEmpty(name, u"NazwaPelnaPIT");
}

void FirmTNazwa1Change(TField &firstLine) { copyIntoEmpty(firstLine, u"NazwaPelna"); }

void FirmTNazwa2Change(TField &secondLine) {
    if (TField &full = beside(secondLine, u"NazwaPelna");
        full.AsString() == beside(secondLine, u"Nazwa_1").AsString())
        full.SetAsString(full.AsString() + u' ' + secondLine.AsString());
}

void FirmTMiejscowoscChange(TField &town) { copyIntoEmpty(town, u"Poczta"); }

void FirmTRodzajPodatnikaChange(TField &kind) {
    if (!isOfPeople(kind))
        beside(kind, u"EPodpis").SetAsInteger(qualifiedSignature);
}

void FirmTsrMPKChange(TField &costCentres) {
    if (!costCentres.AsBoolean())
        beside(costCentres, u"srPMPK").SetAsBoolean(false);
}

void FirmTPPKValidate(TField &percent) {
    if (percent.AsFloat() != 0 && percent.AsFloat() != 1.5)
        Lib::RaiseException(u"Podstawowa składka PPK może przyjąć wartość 0.0% lub 1.5%"_s);
}

void FirmTPPK_DodValidate(TField &percent) {
    if (percent.AsFloat() > 2.5)
        Lib::RaiseException(u"Dodatkowa składka PPK nie może być większa niż 2.5%"_s);
}

void enterSecret(TField &secret, const QString &text) { secret.SetAsString(CodeString(text)); }
void showSecret(TField &secret, QString &text, bool) { text = DecodeString(secret.AsString()); }

} // namespace

FirmFields::FirmFields() {
    const auto field = [this](QStringView name) -> TField & { return FirmT->FieldByName(name); };
    field(u"Nazwa").OnChange = FirmTNazwaChange;
    field(u"Nazwa_1").OnChange = FirmTNazwa1Change;
    field(u"Nazwa_2").OnChange = FirmTNazwa2Change;
    field(u"NazwaPelna").OnChange = [this](TField &) {
        sendWindowMessage(FirmT->_LFormHandle, fullNameChangedMessage);
    };
    field(u"Miejscowosc").OnChange = FirmTMiejscowoscChange;
    field(u"RodzajPodatnika").OnChange = FirmTRodzajPodatnikaChange;
    field(u"srMPK").OnChange = FirmTsrMPKChange;
    field(u"NIP").OnValidate = validateNipField;
    field(u"PPK").OnValidate = FirmTPPKValidate;
    field(u"PPK_Dod").OnValidate = FirmTPPK_DodValidate;
    for (const QStringView name : {u"Password", u"HasloPUE", u"HasloZIP"}) {
        field(name).OnSetText = enterSecret;
        field(name).OnGetText = showSecret;
    }
    field(u"EksportPPKHaslo").OnSetText = enterSecret;
}

Variant FirmFields::FirmCfg(const QString &FieldName) {
    FirmT->Reopen();
    return FirmT->Locate(u"X_I"_s, MainVar::mainFirmaIde) ? FirmT->FieldByName(FieldName).Value() : QString();
}

bool FirmFields::IsPPKValid(bool PPM, TDateTime ADate) const {
    const DateParts asked = decodeDate(ADate);
    if (const TDateTime day = FirmT->FieldByName(u"PPK_D2").AsDateTime(); day != 0) {
        const DateParts change = decodeDate(day);
        return change.year == asked.year && (PPM ? change.month >= asked.month : asked.month >= change.month);
    }
    if (const TDateTime day = FirmT->FieldByName(u"PPK_D0").AsDateTime(); day != 0) {
        const DateParts change = decodeDate(day);
        return change.year == asked.year && (PPM ? change.month < asked.month : asked.month < change.month);
    }
    return FirmT->FieldByName(u"PPKPM").AsBoolean() == PPM;
}

bool FirmFields::Autoryzacja() const {
    return FirmT->FieldByName(u"EPodpis").AsInteger() == authorisingData &&
           isOfPeople(FirmT->FieldByName(u"RodzajPodatnika"));
}
