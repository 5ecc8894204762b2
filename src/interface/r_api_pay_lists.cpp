#include "interface/r_api_pay_lists.h"

#include "interface/table_handles.h"
#include "payroll/components/value_texts.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/chosen_employee.h"
#include "payroll/positions/paid_employee.h"
#include "payroll/positions/position_source.h"
#include "payroll/positions/stored_value_rights.h"
#include "payroll/positions/typed_amounts.h"
#include "payroll/system_fields/system_field.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

#include <charconv>

using namespace Qt::StringLiterals;

namespace RApi {

namespace {

// --- Where the host stands. Computing a position needs the rules of all the business modules.

TLDM &payLists() {
    requireBusinessModules();
    return *LDM;
}

TLDM &atCurrentList() {
    TLDM &module = payLists();
    module.ListaT->Reopen();
    if (module.ListaT->IsEmpty())
        throw Exception(u"Brak bieżącej listy płac"_s);
    module.goToItsPositions();
    return module;
}

TLDM &atCurrentPosition() {
    TLDM &module = atCurrentList();
    module.PozListT->Reopen();
    if (module.PozListT->IsEmpty())
        throw Exception(u"Brak bieżącej pozycji listy"_s);
    return module;
}

TLDM &atPosition(int Ide) {
    TLDM &module = atCurrentPosition();
    if (!module.PozListT->Locate(u"X_I"_s, Ide, {}))
        throw Exception(u"Nie znaleziono pozycji listy"_s);
    return module;
}

TPDM &atCurrentEmployment() {
    TPDM &module = *PDM;
    module.ZatrAllT->Reopen();
    if (module.ZatrAllT->IsEmpty())
        module.ZatrAllT->CheckedRequery(); // the first may have been hired since
    if (module.ZatrAllT->IsEmpty())
        throw Exception(u"Brak bieżącego zatrudnienia"_s);
    return module;
}

// --- PreparePozList

enum PreparationMode { buildColumns, readColumns, readExplanation, computePosition };

void prepareList(TLDM &module) {
    module.ListaT->DisableMasterDetail = false;
    MmDM->lookForChangedDefinitions();
    module.lookForChangedDefinitions();
    // Also when the list can't follow its definition: the host would take another list's columns for its own.
    const Finally columns([&] {
        if (!holdsTypedAmounts(module))
            module.pzlstCreatePozListPolaT();
    });
    module.CheckActiveParameters(true);
    const QScopedValueRollback noScrolling(module.PozListT->DisableAfterScroll, true);
    module.lstUpdateDefinicjeListy(udlSilent, false);
}

void prepare(int Mode) {
    switch (Mode) {
    case buildColumns:
        return prepareList(atCurrentList());
    case readColumns:
        if (TLDM &module = atCurrentPosition(); !holdsTypedAmounts(module))
            module.pzlstUpdatePozListPolaT();
        return;
    case readExplanation:
        return atCurrentPosition().PozListExRequery();
    case computePosition:
        return atCurrentPosition().lstCompile();
    default:
        return;
    }
}

// --- GetPozList

enum ColumnCode {
    columnCount = 0,
    columnKind = 100,
    columnId,
    columnName,
    givenAsStored,
    givenValue,
    computedAsStored,
    nominalAsStored,
    computedValue,
    nominalValue,
    coefficientAsStored,
    coefficient,
    isSourced,
    isAutomatic,
    fixedValues,
    fixedAsStored,
    givenType,
    computedType,
    columnSlot,
    isHidden,
    precision,
    isChangeable
};

constexpr double noSuchValue = -1;

// Whether a user may type the value in: else it comes from nowhere but the computation.
bool canBeChanged(const PEType &column) {
    if (column.isSystemField())
        return systemField(column.I).UserCanModify;
    const auto component = MmDM->component(column.I);
    return component && (component->Kod_POB >= 1 || !component->Definicja.isEmpty());
}

// Components take any value, and some fields are always typed in.
bool takesEntry(const PEType &column) {
    return !column.isSystemField() || canBeChanged(column) || tab_ob.at(size_t(column.I))->UserCanEdit();
}

// The shortest number that a float stands for: 5000.55, and not the 5000.5498 next to it.
double asWritten(float value) {
    std::array<char, 64> text{};
    const char *end = std::to_chars(text.begin(), text.end(), value).ptr;
    double exact = value;
    std::from_chars(text.begin(), end, exact);
    return exact;
}

int decimalsOf(const PEType &column) {
    return ComponentValueType(column.TypWw) == ComponentValueType::amount
               ? decimalsOfPaid(column.working.Ww, column.Prec)
               : column.Prec;
}

double valueOfColumn(const PEType &column, int code, QString &text) {
    // clang-format off
    switch (code) {
    case columnKind: return column.column.kind;
    case columnId: return column.I;
    case columnName: text = column.Nazwa; return noSuchValue;
    case givenValue: return column.working.Wz;
    case computedValue: return column.working.Ww.toDouble();
    case nominalValue: return column.working.Nom.toDouble();
    case coefficient: return column.working.Wsp;
    case fixedValues: return column.working.Korekta;
    case givenAsStored: return column.stored.Wz;
    case computedAsStored: return column.stored.Ww.toDouble();
    case nominalAsStored: return column.stored.Nom.toDouble();
    case coefficientAsStored: return column.stored.Wsp;
    case fixedAsStored: return column.typedIn ? 1 : column.stored.Korekta;
    case isSourced: return column.sourced;
    case isAutomatic: return column.automatic;
    case givenType: return column.TypWz;
    case computedType: return column.TypWw;
    case columnSlot: return column.column.slot;
    case isHidden: return column.Hidden;
    case precision: return decimalsOf(column);
    case isChangeable: return canBeChanged(column);
    default: return noSuchValue;
    }
    // clang-format on
}

std::span<PEType> columns() { return LDM && LDM->hasColumns() ? std::span(arrPP) : std::span<PEType>(); }

PEType *columnNumbered(int Nr) {
    return Nr >= 1 && size_t(Nr) <= columns().size() ? &columns()[size_t(Nr - 1)] : nullptr;
}

// Whatever leaves the position stores what has been typed into it, as with the fields of any row.
PEType *columnBeingEntered(int Nr) {
    RADOTable &positions = *LDM->PozListT;
    if (!positions.Editing()) {
        positions.Edit();
        LDM->prepareColumns();
    }
    positions.NoteEntry();
    return columnNumbered(Nr);
}

} // namespace

// --- The columns of a position

void PreparePozList(int Mode) {
    guarded(InExport{u"PreparePozList", Mode}, [&] { prepare(Mode); });
}

void CreatePozListPola() {
    guarded(InExport{u"CreatePozListPola"}, [] {
        TLDM &module = atCurrentList();
        module.LastListaId = 0;
        prepareList(module);
    });
}

double GetPozList(int Mode, int Nr, QString &Value) {
    return guarded(noSuchValue, InExport{u"GetPozList", Mode}, [&] {
        if (Mode == columnCount)
            return double(columns().size());
        const PEType *column = columnNumbered(Nr);
        return column ? valueOfColumn(*column, Mode, Value) : noSuchValue;
    });
}

void SetPozList(int Nr, float Value, float Amount, quint8 Flag) {
    if (!columnNumbered(quint16(Nr)))
        return;
    guarded(InExport{u"SetPozList", Nr}, [&] {
        atCurrentPosition().prepareColumns(); // they may show another position, or what a post has stored
        PEType *column = columnNumbered(quint16(Nr));
        if (!column || (!takesEntry(*column) && Flag != 0))
            return;
        column = columnBeingEntered(quint16(Nr));
        if (takesEntry(*column)) {
            column->working.Wz = asWritten(Value);
            column->working.Ww = Money::fromDouble(asWritten(Amount));
            column->computed = false;
        }
        column->working.Korekta = Flag;
        column->typedIn = true;
    });
}

void SetPozListSkladnik(int ISkl, double Nom, double Wz, double Ww, double Wsp) {
    guarded(InExport{u"SetPozListSkladnik", ISkl}, [&] {
        TLDM &module = atCurrentPosition();
        if (!module.PozListT->Editing()) // else its edit has asked
            requireEditablePosition(module.PozListT[u"X_I"].AsInteger());
        module.SetSkladnik(ISkl, Money::fromDouble(Nom), Money::fromDouble(Wz), Money::fromDouble(Ww),
                           Money::fromDouble(Wsp));
    });
}

// --- Computing

void CountEmployee() {
    guarded(InExport{u"CountEmployee"}, [] { atCurrentPosition().pzlstPrzelicz(pwzlAloud); });
}

void PrzeliczPozListy(int Ide) {
    guarded(InExport{u"PrzeliczPozListy", Ide}, [&] { atPosition(Ide).pzlstPrzelicz(pwzlAloud); });
}

void PrzeliczKoszty(int Ide) {
    guarded(InExport{u"PrzeliczKoszty", Ide}, [&] {
        TLDM &module = atPosition(Ide);
        PDM->PracownikT->Reopen();
        const ChosenEmployee goesOn;
        if (!goToPaidEmployee(module.PozListT[u"X_IPracownik"].AsInteger()) ||
            !PDM->ZatrT->Locate(u"X_I"_s, module.PozListT[u"X_IZatrudnienie"].Value(), {}))
            return;
        const DateParts last = decodeDate(module.ListaT[u"Do"].AsDateTime());
        dtmTabele->CzytajLastRok(last.year, last.month, cardMonthsOfPosition, false, true, false, false,
                                 true);
        const auto definition = module.definitionOfList();
        module.SetAngazForUrl(definition ? definition->X_IAngaz : 0);
        dtmTabele->CountKoszty(Ide);
    });
}

// --- Employees on the list

void InsertNewZatr(int Mode, int Button, bool CheckBox4Checked) {
    guarded(InExport{u"InsertNewZatr", Mode}, [&] {
        const ChosenEmployee goesOn;
        if (Mode == EnteringOnLists::payList)
            atCurrentList();
        else
            payLists();
        atCurrentEmployment().NewZatrInsert(Mode, Button, CheckBox4Checked);
    });
}

int WstawPracownikaNaListe(bool CheckBox4Checked) {
    return guarded(0, InExport{u"WstawPracownikaNaListe"}, [&] {
        const ChosenEmployee goesOn;
        atCurrentList();
        return int(atCurrentEmployment().WstawPracownikaNaListe(CheckBox4Checked));
    });
}

void HighlightEmployee(quint8 Mode) {
    guarded(InExport{u"HighlightEmployee", Mode}, [&] {
        TLDM &module = atCurrentList();
        // clang-format off
        switch (Mode) {
        case 1: return module.HightlightPracFromList();
        case 2: return module.UnhightlightPracFromList();
        case 3: return module.HightlightOnlyPracFromList();
        case 4: return module.UnhighlightAllPrac();
        default: return;
        }
        // clang-format on
    });
}

void HighlightPayList(quint8 Mode) {
    guarded(InExport{u"HighlightPayList", Mode}, [&] {
        TLDM &module = atCurrentList();
        // clang-format off
        switch (Mode) {
        case 1: return module.HighlightListFromPrac();
        case 2: return module.UnhighlightListFromPrac();
        case 3: return module.HighlightOnlyListFromPrac();
        case 4: return module.ListaT->UnSelectAllRecords();
        default: return;
        }
        // clang-format on
    });
}

} // namespace RApi
