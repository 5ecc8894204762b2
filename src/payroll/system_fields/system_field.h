#pragma once

#include "payroll/system_fields/field_ids.h"
#include "payroll/system_fields/parameter_keys.h"
#include "platform/system/variant.h"

#include <array>
#include <memory>
#include <span>
#include <vector>

class TCompiler;
class TPrzodek;
namespace catalogue {
struct Entry;
}

enum tpOps { tpKwota, tpIlosc, tpProcent, tpTakNie };
enum eTypes { eBoolean, eInteger, eCurrency, eString, eProcent };
enum eOps { eReq, eNoReq };

// The value of a parameter: a text, read as a number once. One that is no number fails only when somebody
// asks for the number.
class ParameterValue {
public:
    ParameterValue(const QString &text = {});
    ParameterValue(const char16_t *text) : ParameterValue(QString::fromUtf16(text)) {}
    ParameterValue(Money amount) : number(amount.toDouble()), money(amount) {}

    QString text() const;
    std::optional<Money> amount() const { return money; }
    Variant as(eTypes type) const; // an empty text is 0 and false

private:
    std::optional<QString> written; // none for an amount, which nobody may ever want to read
    std::optional<double> number;
    std::optional<Money> money;
};

// One row of a field: its id, short name, full name, then the parameters.
struct TPole {
    QStringView nazwa; // the label
    ParameterKind typ;
    ParameterValue wartosc;
    std::optional<ParameterKey> key;
};

// Computes one field on the position that the interpreter holds. ww is what the position held, which most
// rules ignore; meanwhile the field reads as 0, unless it keeps its value (UserCanEdit, NoZero). Yes is 1, no
// is 0.
using FieldRule = double (*)(TCompiler &compiler, const TPrzodek &field, double ww);

// Makes rules known when the program is loaded. One object per file, at namespace scope:
//     const FieldRules workingTimeRules{{SysField::TEtat, etat}, {SysField::TIsPracGodz, isPaidByHour}};
struct FieldRules {
    FieldRules(std::initializer_list<std::pair<int, FieldRule>> rules);
    FieldRules(std::span<const int> fields, FieldRule rule); // which they share
};

// A system field: a quantity of a pay-list position that the law or the program fixes, with the options and
// statutory amounts that steer it. One object for each id serves all positions.
class TPrzodek {
public:
    static constexpr int shortNameRow = 1, nameRow = 2, firstParameterRow = 3;

    TPrzodek(const catalogue::Entry &entry, int number, TDateTime today);

    const QStringView ClassName;
    const int i_pola;
    int nr_pola; // its place in lists
    const tpOps typPola;
    bool aktywne;
    QString origin, opis; // the catalogue's name and description
    const bool UserCanModify, NoZero;
    int link_skl = 0;  // the component whose value it takes on the position being computed
    int precision = 0; // decimals beyond two that an amount shows
    QString definicja; // the user's formula, which has the last word

    // Its value is typed in on the position: always, or while its option "automat" is off.
    bool UserCanEdit() const;

    // ww comes in as the value that the position holds.
    void Value(TCompiler &compiler, double &ww, double &dww) const;
    double FValue(TCompiler &compiler) const;
    double DisplayValue(double ww) const;

    const std::vector<TPole> &rows() const { return wskPole; }
    int ile_pol() const { return int(wskPole.size()); }
    QString PobierzSkrot() const { return wskPole[shortNameRow].wartosc.text(); }
    QString PobierzNazwe() const { return wskPole[nameRow].wartosc.text(); }

    Variant Element(eTypes etype, eOps required, ParameterKey nazwa_pola) const;
    void SetElement(ParameterKey nazwa_pola, const ParameterValue &Value); // in memory; Zapisz stores it
    bool Czy_ma_wlasciwosc(ParameterKey key) const { return rowOfKey[key.place()] >= firstParameterRow; }
    QString Wlasciwosc(ParameterKey key) const;  // empty when it has no such parameter
    static QString Wez_nazwe(QStringView label); // the key; empty for an unknown label

    const ParameterValue &valueOf(ParameterKey key) const; // throws when it has no such parameter

    void InitIt(); // takes the stored name and options, and defaults where nothing is stored
    // Stores the rows (opcja 0) or gives them their defaults: all of them, or only row nrpola when it isn't
    // 0.
    void Zapisz(int opcja, int nrpola = 0);

private:
    void addRow(ParameterKey key, const QString &value = {});
    void takePrecision(const TPole &row);
    void storeName();
    void restoreName();
    void storeAmounts(const std::vector<TPole *> &amounts);

    const bool alwaysTypedIn;
    std::vector<TPole> wskPole;
    std::array<quint8, std::size(parameterLabels)> rowOfKey{}; // the first with each key; 0 for none
};

// The fields by id, from CreateObjects to FreeObjects. Whoever needs them calls CreateObjects first.
inline std::array<std::unique_ptr<TPrzodek>, SysField::count + 1> tab_ob;
inline bool _ObjectsCreated = false;
void CreateObjects();
void FreeObjects();
TPrzodek &systemField(int id); // creates the objects when they aren't there; throws for an unknown id

// Sets a statutory amount of one field, or with 0 of every field that has it; in memory only.
void ZapiszParametr(ParameterKey nazwa_pola, const ParameterValue &wartosc_pola, int nr_obiektu);

// Gives one field another amount for as long as it lives.
class [[nodiscard]] SwappedParameter {
public:
    SwappedParameter(int id, ParameterKey key, Money amount);
    SwappedParameter(const SwappedParameter &) = delete;
    ~SwappedParameter() { field.SetElement(key, before); }

private:
    TPrzodek &field;
    ParameterKey key;
    ParameterValue before;
};

// The numbers (nr_pola) of the fields that end the first two sections of a payslip.
inline int SectionBoundary1 = 0, SectionBoundary2 = 0;

// The controls in which a user changes the rows of a field. Programs with windows make them
// (forms/parameters/parameter_editor.h).
class FieldEditor {
public:
    virtual ~FieldEditor() = default;
    virtual std::optional<QString> entered(int row) = 0; // none for a row that stays as it is
};
inline std::unique_ptr<FieldEditor> openEditor;
inline int last_paint = 0; // the field whose editor is open
void KasujPole();          // closes it
