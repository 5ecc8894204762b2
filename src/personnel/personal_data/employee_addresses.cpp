#include "personnel/personal_data/employee_addresses.h"

#include "foundation/lib_general.h"
#include "foundation/my_lib_text.h"
#include "foundation/window_message_numbers.h"
#include "hr/administration_module.h"
#include "main/countries.h"
#include "main/data.h"
#include "main/firms/current_firm.h"
#include "personnel/personal_data/address_text.h"
#include "personnel/personal_data/address_upkeep.h"
#include "personnel/personal_data/person_rows.h"
#include "platform/dataset/data_source.h"
#include "tables/column_rights.h"
#include "tables/description/common_codes.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"
#include "tables/typed_in.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// Each address can repeat only those before it, so one pass in this order settles a chain of copies.
constexpr QStringView addressLetters = u"MZPKW";

// The column that says which address one repeats. Its codes name the addresses before it, in their order,
// from firstCode on; the code after them means an address of its own.
struct CopyColumn {
    QStringView name;
    int place; // of its address among the letters
    int firstCode;

    bool has(int code) const { return code >= firstCode && code <= ownAddress(); }
    int ownAddress() const { return firstCode + place; }
};
constexpr CopyColumn copyColumns[] = {
    {u"X_ZOps", 1, 0}, {u"X_POps", 2, 2}, {u"X_KOps", 3, 5}, {u"X_WOps", 4, 9}};

constexpr int noVoivodeship = 16;

TField &partOfAddress(const TDataSet &row, QChar letter, QStringView part) {
    return row.FieldByName(u"%1_%2"_s.arg(letter, part));
}

TField &countryOfAddress(const TDataSet &row, QChar letter) {
    return row.FieldByName(u"X_I_%1_Kraj"_s.arg(letter));
}

std::optional<QChar> repeatedAddress(const TDataSet &row, const CopyColumn &column) {
    const int source = row.FieldByName(column.name).AsInteger() - column.firstCode;
    return source >= 0 && source < column.place ? std::optional(addressLetters[source]) : std::nullopt;
}

// Who enters an address that the row declares to be a copy means another one.
void declareOwnAddresses(const RADOTable &row) {
    constexpr QStringView referenceMark = u"X_I_";
    for (const CopyColumn &column : copyColumns) {
        TField &code = row.FieldByName(column.name);
        const auto repeated = repeatedAddress(row, column);
        const auto isOther = [&](const TField *field) {
            QString name = field->FieldName;
            const qsizetype letter = name.startsWith(referenceMark) ? referenceMark.size() : 0;
            if (!wasTypedIn(*field) || name[letter] != addressLetters[column.place] ||
                name[letter + 1] != u'_')
                return false;
            name[letter] = *repeated;
            const TField *same = row.FindField(name);
            return same && same->AsString() != field->AsString();
        };
        if (repeated && !wasTypedIn(code) && std::ranges::any_of(row.Fields(), isOther))
            code.SetAsInteger(column.ownAddress());
    }
}

void makeAddressCopy(const TDataSet &row, const CopyColumn &column) {
    if (const auto source = repeatedAddress(row, column))
        BDM->adresFieldsCopy(*source, addressLetters[column.place]);
}

// Windows offer the choices as a group of buttons, which knows them by their position.
void showPositionOfCopyCode(TField &field, QString &text, bool) {
    for (const CopyColumn &column : copyColumns)
        if (column.has(field.AsInteger()))
            text = QString::number(field.AsInteger() - column.firstCode);
}

void bindCopyColumn(TField &field, const CopyColumn &column) {
    field.OnGetText = showPositionOfCopyCode;
    field.OnSetText = [&column, setByWords = field.OnSetText](TField &sender, const QString &text) {
        if (const int code = text.size() == 1 ? column.firstCode + text[0].digitValue() : -1;
            column.has(code))
            sender.SetAsInteger(code);
        else
            setByWords(sender, text);
    };
    field.OnChange = [&column](TField &sender) { makeAddressCopy(*sender.DataSet(), column); };
}

void validateMunicipalityCode(TField &code) {
    if (HasLetters(code.AsString()))
        Lib::RaiseException(u"KOD GUS GMINY nie może zawierać żadnych liter"_s);
}

void proposePostOffice(TField &locality) {
    TField &postOffice = partOfAddress(*locality.DataSet(), locality.FieldName[0], u"Poczta");
    if (postOffice.AsString().isEmpty())
        postOffice.SetAsString(locality.AsString());
}

QStringList historyFieldsOfAddress(QChar letter, QStringList fields) {
    for (const QStringView part : {u"Kraj", u"Kod_zagr", u"Wojewodztwo", u"Powiat", u"Gmina",
                                   u"Kod_GUS_gminy", u"Miejscowosc", u"Ulica", u"Nr_domu", u"Nr_lokalu",
                                   u"Kod_pocztowy", u"Poczta", u"Telefon", u"Telkom", u"Fax", u"E_mail"})
        fields += u"%1_%2"_s.arg(letter, part);
    return fields;
}

// A dataset that couldn't look the name up still has the number, which is the place in the list of countries.
QString countryNameIn(const TDataSet &row, const QString &prefix) {
    const TField *name = row.FindField(QString(prefix + u"Kraj"_s));
    if (!name)
        return {};
    const QString text = name->AsString().trimmed();
    const TField *key = row.FindField(u"X_I_%1Kraj"_s.arg(prefix));
    const int number = key ? key->AsInteger() : 0;
    return text.isEmpty() && number > 0 && number <= std::ssize(countries())
               ? countries()[size_t(number - 1)].name
               : text;
}

bool isKindOfVillage(int RM) { return RM >= 1 && RM <= 4; }

} // namespace

EmployeeAddresses::EmployeeAddresses() {
    AdresT->BeforeOpen = handler(this, &EmployeeAddresses::AdresTBeforeOpen);
    AdresT->BeforeInsert = AdresT->BeforeEdit = announceChangeOfPerson;
    AdresT->OnNewRecord = newRow({.usually = handler(this, &EmployeeAddresses::AdresTNewRecord),
                                  .always = [this](TDataSet &) { giveNewRowToCandidate(*AdresT); }});
    AdresT->AfterPost = handler(this, &EmployeeAddresses::AdresTAfterPost);
    AdresT->BeforeDelete = handler(this, &EmployeeAddresses::AdresTBeforeDelete);
    AdresS->OnDataChange = [this](TDataSource &, TField *changed) { AdresSDataChange(changed); };
    for (const CopyColumn &column : copyColumns)
        bindCopyColumn(AdresT->FieldByName(column.name), column);
    for (const QChar letter : addressLetters) {
        partOfAddress(*AdresT, letter, u"Miejscowosc").OnChange = proposePostOffice;
        partOfAddress(*AdresT, letter, u"Kod_GUS_gminy").OnValidate = validateMunicipalityCode;
    }
    for (const auto &field : AdresT->Fields())
        runFirst(field->OnChange, noteChange);
    AdresT->BeforePost = [this](TDataSet &) {
        declareOwnAddresses(*AdresT);
        adresUpdateMZKW();
    };
}

// --- The row

void EmployeeAddresses::AdresTBeforeOpen() {
    upgradeAddresses(*AdresT);
    if (!openAsRowOfPerson(*AdresT))
        return;
    addHistoryGroup(*AdresT, 1, u"Adres zameldowania"_s,
                    historyFieldsOfAddress(u'M', {u"Data_zameldowania"_s}));
    addHistoryGroup(*AdresT, 2, u"Adres zamieszkania"_s, historyFieldsOfAddress(u'Z', {u"X_ZOps"_s}));
    addHistoryGroup(*AdresT, 3, u"Adres korespondencyjny"_s, historyFieldsOfAddress(u'K', {u"X_KOps"_s}));
    addHistoryGroup(*AdresT, 4, u"Osoba zawiadamiana o wypadku"_s,
                    historyFieldsOfAddress(u'W', {u"X_WOps"_s, u"W_Imie"_s, u"W_Nazwisko"_s}));
    addHistoryGroup(*AdresT, 5, u"Adres do PIT"_s, historyFieldsOfAddress(u'P', {u"X_POps"_s}));
}

void EmployeeAddresses::AdresTNewRecord() {
    AdresT[u"M_Wojewodztwo"].SetAsInteger(currentFirmValue(u"Wojewodztwo").toInt());
    for (const CopyColumn &column : copyColumns)
        AdresT->FieldByName(column.name).SetAsInteger(column.firstCode);
    if (const Variant poland = DM->ideOfPoland(); !poland.isNull())
        for (const QChar letter : addressLetters)
            countryOfAddress(*AdresT, letter).SetValue(poland);
}

void EmployeeAddresses::adresUpdateMZKW() {
    const QScopedValueRollback silent(DisableAdresSDataChange, true);
    for (const QChar letter : addressLetters) {
        // By the key: while the row is edited, its lookup field still names the country of before.
        const int key = countryOfAddress(*AdresT, letter).AsInteger();
        const QString country = DM->KrajT->Lookup(u"X_I"_s, key, u"Nazwa"_s).toString();
        if (!country.isEmpty() && country != u"Polska")
            SetIntegerField(partOfAddress(*AdresT, letter, u"Wojewodztwo"), noVoivodeship);
    }
    for (const CopyColumn &column : copyColumns)
        makeAddressCopy(*AdresT, column);
}

void EmployeeAddresses::AdresTAfterPost() {
    const TDataSet &person = belongsToCandidates(*AdresT) ? *RekrutT : *PracownikT;
    DM->ActualMailBook(MailTables::employeeAddress, AdresT[u"X_IPracownik"].AsInteger(),
                       person[u"Nazwisko"].AsString() + u' ' + person[u"Imie"].AsString(),
                       AdresT[u"K_E_mail"].AsString());
}

void EmployeeAddresses::AdresTBeforeDelete() {
    DM->DeleteMailBook(MailTables::employeeAddress, AdresT[u"X_IPracownik"].AsInteger());
}

void EmployeeAddresses::AdresSDataChange(const TField *changed) {
    const int window = PracownikT->_LFormHandle;
    if (window == 0 || DisableAdresSDataChange)
        return;
    if ((AdresT->State() != TDataSetState::Browse && !AdresT->Editing()) || AdresT->IsEmpty())
        return;
    for (const CopyColumn &column : copyColumns)
        if (const TField &code = AdresT->FieldByName(column.name); !changed || changed == &code)
            AdresT->SendMessage(window, copyCodeMessage, code.AsInteger());
}

// --- For documents

QString EmployeeAddresses::GetAdres(const TDataSet &Dataset, const QString &pref, bool Html, bool,
                                    const QString &PrzedrostekUlicy, bool DrukujPrzedrostkaDlaZagranicznych,
                                    bool DrukujKrajDlaZagranicznych) {
    const auto part = [&](QStringView name) {
        return asUserMaySee(Dataset.FieldByName(u"%1%2"_s.arg(pref, name)));
    };
    return addressText({.street = part(u"Ulica").trimmed(),
                        .houseAndFlat = NrDomuLokalu(part(u"Nr_domu"), part(u"Nr_lokalu")),
                        .locality = part(u"Miejscowosc").trimmed(),
                        .postalCode = part(u"Kod_pocztowy").trimmed(),
                        .postOffice = part(u"Poczta").trimmed(),
                        .country = countryNameIn(Dataset, pref)},
                       {.html = Html,
                        .streetPrefix = PrzedrostekUlicy,
                        .prefixAbroad = DrukujPrzedrostkaDlaZagranicznych,
                        .countryAbroad = DrukujKrajDlaZagranicznych});
}

QString EmployeeAddresses::WojToStr(const TField &f) {
    if (f.IsNull() || f.AsInteger() < 0 || f.AsInteger() >= noVoivodeship)
        return {};
    return tables::voivodeships.begin()[f.AsInteger()].text.toString();
}

bool EmployeeAddresses::IsWies() const {
    if (!AdresT[u"M_RM"].IsNull())
        return isKindOfVillage(AdresT[u"M_RM"].AsInteger());
    bool isNumber = false;
    const int municipality = AdresT[u"M_Kod_GUS_gminy"].AsString().toInt(&isNumber);
    if (!isNumber)
        return false;
    // The codes are compared as numbers: users leave out the zero with which some begin.
    const auto namesakes =
        selectRows(commonDatabase, u"SELECT [IGMN], [RM] FROM MSC WHERE [NMSC]=:Name ORDER BY [X_I]"_s,
                   {{u"Name"_s, AdresT[u"M_Miejscowosc"].AsString()}});
    for (const TDataSet &place : namesakes)
        if (place[u"IGMN"].AsString().toInt() == municipality)
            return isKindOfVillage(place[u"RM"].AsString().toInt());
    return false;
}
