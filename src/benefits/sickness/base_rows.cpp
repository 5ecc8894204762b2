#include "benefits/sickness/base_rows.h"

#include "benefits/benefit_base/base_average.h"
#include "benefits/benefit_base/base_months.h"
#include "benefits/benefits_module.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "payroll/definition_tables.h"
#include "personnel/detail_rows.h"
#include "platform/system/format_number.h"
#include "tables/description/field_rules.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/absences.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

constexpr int monthsOfBase = 12;

} // namespace

std::optional<double> readFraction(const QString &text) {
    const qsizetype slash = text.indexOf(u'/');
    const auto above = readFloat(text.left(slash < 0 ? text.size() : slash).trimmed());
    const auto below = slash < 0 ? std::optional<double>(1) : readFloat(text.mid(slash + 1).trimmed());
    return above && below && *below != 0 ? std::optional(*above / *below) : std::nullopt;
}

BaseRows::BaseRows() {
    PozKartZasT->BeforeOpen = [this](TDataSet &) {
        PozKartZasT->DropFieldDefault(u"NIEOB"_s, false); // once it was never null
        upkeep::retype(*PozKartZasT, u"NIEOB");
        upkeep::addColumn(*PozKartZasT, u"FZAL");
    };
    PozKartZasT->BeforeInsert = refuseSilently;
    PozKartZasT->BeforeEdit = [this](TDataSet &) {
        if (!KartZasT->Editing())
            KartZasT->Edit();
        noteBaseMonths();
    };
    PozKartZasT->AfterEdit = [this](TDataSet &) {
        if (!InternalEditFlag)
            PozKartZasT[u"KOREKTA"].SetAsBoolean(true);
    };
    PozKartZasT->OnCalcFields = [this](TDataSet &) {
        const auto keepsFraction = [this] {
            return CheckEtat(PozKartZasT[u"X_I_KARTY"].AsInteger(), PozKartZasT[u"X_I"].AsInteger());
        };
        PozKartZasT[u"ZAL"].SetAsBoolean(
            countsIntoBase(baseMonthIn(*PozKartZasT), currentCardOfBase(), keepsFraction));
    };

    PozKartZasT[u"MC"].OnChange = PozKartZasT[u"ROK"].OnChange = [this](TField &) { monthChanged(); };
    PozKartZasT[u"NDP"].OnChange = PozKartZasT[u"DPU"].OnChange = PozKartZasT[u"PODST_CHOR"].OnChange =
        PozKartZasT[u"PODST_CHOR3"].OnChange = PozKartZasT[u"PODST_CHOR6"].OnChange =
            withEventsOn([this](TField &) { recountBase(); });
    PozKartZasT[u"PODST_CHOR12"].OnChange = withEventsOn([this](TField &) {
        if (InternalPODST_CHORChangeFlag)
            ClearIlMies();
        recountBase();
    });
    KartZasT[u"ZAL_13"].OnChange = withEventsOn([this](TField &) { recountBase(); });
    KartZasT[u"IL_M3"].OnChange = KartZasT[u"IL_M6"].OnChange =
        KartZasT[u"IL_M12"].OnChange = [](TField &) { ZDM->LiczPodstawe(); };
    bindTexts();
}

void BaseRows::recountBase() {
    if (InternalPODST_CHORChangeFlag)
        ZDM->LiczPodstawe();
}

void BaseRows::ClearIlMies() {
    for (TField *count : {&KartZasT[u"IL_M3"], &KartZasT[u"IL_M6"], &KartZasT[u"IL_M12"]}) {
        const QScopedValueRollback<decltype(count->OnChange)> noRecount(count->OnChange, nullptr);
        count->Clear();
    }
}

// --- The rows of a card

// They are stored before their card, as a host may correct them before he posts it.
void BaseRows::insertBaseRows() {
    const SqlParameters card = {{u"Card"_s, KartZasT[u"X_I"].AsInteger()}};
    changeRows(MainVar::UseStoredProc ? u"EXEC InsPozKartZas :Card"_s
                                      : u"INSERT INTO POZ_KRTZ ([X_I_KARTY]) VALUES %1"_s.arg(
                                            QStringList(monthsOfBase, u"(:Card)"_s).join(u", ")),
               card);
    if (MainVar::UseStoredProc) // a server doesn't tell what its procedures write
        PozKartZasT->SetRef(false);
    const QScopedValueRollback following(KartZasT->DisableMasterDetail, false);
    KartZasT->DoMasterDetail(false, true);
    PozKartZasT->First();
}

void BaseRows::deleteBaseRows(int card) {
    changeRows(u"DELETE FROM POZ_KRTZ WHERE [X_I_KARTY]=:Card"_s, {{u"Card"_s, card}});
}

// --- What follows from a row's month

void BaseRows::monthChanged() {
    if (!PozKartZasT->Editing())
        return;
    const CardMonth month{PozKartZasT[u"ROK"].AsInteger(), PozKartZasT[u"MC"].AsInteger()};
    PozKartZasT[u"ETAT"].SetAsFloat(fractionOfMonth(month, false));
    if (month.exists())
        PozKartZasT[u"NIEOB"].SetAsInteger(ZDM->IsNieob(month.year, month.month));
}

bool BaseRows::CheckEtat(int IKarty, int IPozKarty) const {
    return selectValue(
               u"SELECT TOP 1 [X_I] FROM POZ_KRTZ WITH (NOLOCK) WHERE [X_I_KARTY]=:Card AND "
               u"[X_I]<=:Row AND ROUND(ISNULL([ETAT],0),4)<>ROUND(:Fraction,4)"_s,
               {{u"Card"_s, IKarty}, {u"Row"_s, IPozKarty}, {u"Fraction"_s, KartZasT[u"ETAT"].AsFloat()}})
        .isNull();
}

// --- Texts

void BaseRows::bindTexts() {
    const auto showDashes = [](TField &field, const QString &dashes) {
        field.OnGetText = [dashes](const TField &number, QString &text, bool) {
            text = number.IsNull() ? dashes : QString::number(number.AsInteger());
        };
    };
    for (TField *number : {&PozKartZasT[u"MC"], &PozKartZasT[u"NDP"], &PozKartZasT[u"DPU"]})
        showDashes(*number, u"-----"_s);
    showDashes(PozKartZasT[u"ROK"], u"----------"_s);
    for (TField *days : {&PozKartZasT[u"NDP"], &PozKartZasT[u"DPU"]})
        days->OnSetText = [](TField &field, const QString &text) {
            bool isNumber = false;
            const int number = text.trimmed().toInt(&isNumber);
            field.SetValue(isNumber ? Variant(number) : Variant());
        };
    PozKartZasT[u"ETAT"].OnSetText = [](TField &fraction, const QString &text) {
        if (const auto value = readFraction(text))
            fraction.SetAsFloat(*value);
        else
            ErrorMsg(u"Niewłaściwy format etatu (X/Y)"_s);
    };

    for (TField *mark : {&PozKartZasT[u"BO"], &PozKartZasT[u"KOREKTA"], &KartZasT[u"KOREKTA"],
                         &KartZasT[u"KONTYNUACJA"], &KartZasT[u"WYPL_NA_KOL_L"]})
        showAsMark(*mark);
    showAsMark(PozKartZasT[u"ZAL"], tickMark);
    PozKartZasT[u"KOREKTA"].OnSetText = [](TField &corrected, const QString &text) {
        corrected.SetAsBoolean(corrected.AsBoolean() || !text.isEmpty());
    };
}
