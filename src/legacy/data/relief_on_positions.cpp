#include "legacy/data/relief_on_positions.h"

#include "hr/administration_module.h"
#include "legacy/data/granted_relief.h"
#include "payroll/positions/claimed_details.h"
#include "payroll/system_fields/field_ids.h"
#include "personnel/pay_answers/kept_for_position.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// One of the two tables, each with one row for an owner.
class ReliefTable {
public:
    // The owner is a column of NPOZLIST.
    ReliefTable(RADOTable &table, QStringView owner) : table(table), owner(owner) {}

    // It is asked for in each lap of a computation.
    GrantedRelief ofPosition(int position) const {
        return *kept.get({owner, position}, [&] { return readFor(position); });
    }

    void store(int position, GrantedRelief &relief, GrantedRelief::Slot &slot,
               GrantedRelief::Slot changed) const {
        slot = changed;
        const auto number = &slot - relief.slots.data() + 1;
        updateRow(
            table, relief.owner,
            {{u"X_I_POZ_L%1"_s.arg(number), changed.position}, {u"ODL%1"_s.arg(number), changed.deducted}});
        showChanges(table);
        kept.forget();
        kept.get({owner, position}, [&] { return relief; });
    }

    void release(int position) const;

private:
    GrantedRelief readFor(int position) const;

    RADOTable &table;
    QStringView owner;
    static inline KeptForPosition<std::pair<QStringView, int>, GrantedRelief> kept;
};

GrantedRelief ReliefTable::readFor(int position) const {
    table.Reopen();          // its handler completes the columns
    table.CheckBrowseMode(); // an amount that is being entered counts, and could not be stored afterwards
    const QString key = table.PrimaryKeyField;
    // Until the transaction ends nobody else may take the same slot.
    const auto found = selectRows(
        u"SELECT * FROM %1 WITH (UPDLOCK) WHERE [%2]="
        u"(SELECT P.[%3] FROM NPOZLIST P WHERE P.[X_I]=:Position)"_s.arg(table.TableName, key, owner),
        {{u"Position"_s, position}});
    const TDataSet &columns = *found;
    if (columns.IsEmpty())
        return {};
    GrantedRelief relief = {.owner = columns.FieldByName(key).AsInteger(),
                            .amount = columns[u"KWOTA"].AsCurrency()};
    for (int number = 1; GrantedRelief::Slot & slot : relief.slots) {
        slot = {.position = columns.FieldByName(u"X_I_POZ_L%1"_s.arg(number)).AsInteger(),
                .deducted = columns.FieldByName(u"ODL%1"_s.arg(number)).AsCurrency()};
        ++number;
    }
    return relief;
}

// The slot of a position that was corrected holds what all its corrections leave of the deduction.
void ReliefTable::release(int position) const {
    const auto released = claims::ReleasedPosition::of(position);
    const int holder = released.isCorrection() ? released.original().X_I : released.X_I;
    GrantedRelief relief = ofPosition(position);
    GrantedRelief::Slot *const slot = holder == 0 ? nullptr : relief.slotOf(holder);
    if (!slot)
        return;
    if (released.isCorrection())
        store(position, relief, *slot, {holder, released.takenBefore(SysField::TOdliczPodat)});
    else
        store(position, relief, *slot, {});
}

ReliefTable reliefOfEmployments() { return {*BDM->OdliczT, u"X_IZatrudnienie"}; }
ReliefTable reliefOfEmployees() { return {*PDM->POdliczT, u"X_IPracownik"}; }

} // namespace

double GetOdlicz(int IPozListy, double Podatek) {
    const ReliefTable table = reliefOfEmployments();
    GrantedRelief relief = table.ofPosition(IPozListy);
    GrantedRelief::Slot *const slot = relief.slotFor(IPozListy);
    if (!slot)
        return 0;
    const double amount = std::min(Podatek, relief.leftFor(IPozListy).toDouble());
    if (const GrantedRelief::Slot taken = {IPozListy, Money::fromDouble(amount)}; *slot != taken)
        table.store(IPozListy, relief, *slot, taken);
    return amount;
}

double GetPOdlicz(int IPozListy, double Podatek) {
    const ReliefTable table = reliefOfEmployees();
    GrantedRelief relief = table.ofPosition(IPozListy);
    GrantedRelief::Slot *const slot = relief.slotFor(IPozListy);
    if (!slot)
        return 0;
    const Money left = relief.amount == Money() ? Money() : relief.leftFor(IPozListy);
    if (left == Money()) {
        if (slot->position == IPozListy) // else its former share would stay taken from the others
            table.store(IPozListy, relief, *slot, {});
        return 0;
    }
    const double amount = std::min(Podatek, left.toDouble());
    table.store(IPozListy, relief, *slot, {IPozListy, Money::fromDouble(amount)});
    return amount;
}

void ClearOdlicz(int IPozListy) { reliefOfEmployments().release(IPozListy); }
void ClearPOdlicz(int IPozListy) { reliefOfEmployees().release(IPozListy); }
