#include "personnel/employees/childcare_base.h"

#include "benefits/benefits_module.h"
#include "foundation/rounding.h"
#include "main/data.h"
#include "payroll/pay_component_module.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

void fillScratchCard(TDataSet &card, TDateTime day) {
    constexpr int budgetaryUnit = 3, sickness = 0, maternity = 7;
    for (TField *date : {&card[u"OKRES_OD"], &card[u"OKRES_DO"]}) {
        const QScopedValueRollback<decltype(date->OnChange)> noHandler(date->OnChange, nullptr);
        date->SetAsDateTime(day);
    }
    card[u"R_NIEOB"].SetAsInteger(DM->FirmT[u"RodzajPodatnika"].AsInteger() == budgetaryUnit ? maternity
                                                                                             : sickness);
    card[u"SERIA"].SetAsString(u"a"_s);
    card[u"NR"].SetAsString(u"a"_s);
}

// The gross base of a benefit that would begin on the day. The rules of the benefit card work it out, on a
// card that is never stored.
Money benefitBaseOn(TDateTime day, bool withoutMinimum) {
    RADOTable &cards = *ZDM->KartZasT;
    const QScopedValueRollback gross(ZDM->Odbruttow, false), forChildcare(ZDM->InCountPodstERWych, true);
    cards.Reopen();
    cards.DisableLFormBM();
    const Finally window([&] { cards.EnableLFormBM(); });
    cards.Last();
    const Finally scratch([&] { cards.Cancel(); });
    {
        const QScopedValueRollback noChecks(ZDM->DisableNewPodst, true),
            minimum(ZDM->ZeroMinKraj, withoutMinimum);
        cards.Insert();
        fillScratchCard(cards, day);
    }
    cards[u"KONTYNUACJA"].SetAsBoolean(false); // computes the base
    return cards[u"PODST_WYM_ZAS"].AsCurrency();
}

} // namespace

Money boundedChildcareBase(Money base, Money limit, Money minimumWage, double fraction) {
    const Money least =
        fraction >= 1 ? minimumWage : Money::fromDouble(MyRound(0.75 * minimumWage.toDouble(), -2));
    return std::max(std::min(base, limit), least);
}

Money ChildcareBase::CountPodstERWych() {
    // Not built yet: the bounds, which need the pay parameters.
    return benefitBaseOn(OkresZatrT[u"Od"].AsDateTime(), false);
}
