// The payslip from the current employee's file: all that he was paid in chosen months.

#include "documents/engine/tag_modifiers.h"
#include "documents/payslips/file_payslip_options.h"
#include "documents/payslips/filed_positions.h"
#include "documents/payslips/paid_lists.h"
#include "documents/payslips/payslip_absences.h"
#include "documents/payslips/payslip_tags.h"
#include "documents/values/pay_columns.h"
#include "documents/values/position_lines.h"
#include "foundation/main_var.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/field_lists.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

namespace {

// The order is the order of PaidList::amounts: paidList uses a field's place here as its index
// there, so rearranging these moves sums to other columns.
constexpr SysField::Id paidOut[] = {SysField::TRachRoz1, SysField::TRachRoz2, SysField::TDoWyplaty,
                                    SysField::TDoZwrotu};

// From the earliest to the latest of some dates; a list without one doesn't count.
struct Span {
    std::optional<DayRange> days;

    // A date of 0 means none and is skipped; otherwise it would become the earliest and stretch
    // the span back to the beginning of the calendar.
    void add(TDateTime date) {
        if (date == 0)
            return;
        if (!days)
            days = {date, date};
        days = {std::min(days->from, date), std::max(days->to, date)};
    }
};

// Keeps only the amounts of the fields in paidOut. For instance, TDoWyplaty stands third there, so
// its amount goes to amounts[2].
PaidList paidList(const FiledPosition &filed, const std::vector<FieldAmount> &fields) {
    PaidList list = {.listRegister = filed.listRegister, .number = filed.listNumber, .paid = filed.paid};
    for (const auto &[field, amount] : fields)
        if (const auto place = std::ranges::find(paidOut, field); place != std::end(paidOut))
            list.amounts[size_t(place - std::begin(paidOut))] = amount;
    return list;
}

// What was paid, and from which lists.
struct Pay {
    PayslipLines lines = emptyPayslip();
    std::vector<PaidList> lists;
    Span wages, cards, payments;
    OvertimeToPay overtime;
    int employment = 0; // of the last position

    void add(const FiledPosition &filed, const std::vector<FieldAmount> &fields) {
        // Corrections are looked up for the pair of list and employment, once per position, and
        // then serve all its lines.
        const LaterCorrections corrections = LaterCorrections::of(filed.list, filed.employment);
        for (temp_list line : linesOf(filed.position, filed.layout, PrintedOn::payslip)) {
            line.prec = 0; // lists may differ in these
            // Like the precision above, this is levelled before the line is merged into those of
            // the other lists.
            line.BoldPrint = false;
            AddPasekLine(lines, std::move(line), corrections);
        }
        lists.push_back(paidList(filed, fields));
        for (const TDateTime date : {filed.wages.from, filed.wages.to})
            wages.add(date);
        cards.add(filed.card);
        payments.add(filed.paid);
        // Overwritten by each position, so the result depends on filedPositions returning them by
        // date of payment and then by position.
        employment = filed.employment;
        // Overtime is gathered only with this setting, and worked out within the position's own
        // employment, because the positions of one payslip may belong to different employments.
        if (MainVar::mainPlacagodzBezNadg)
            atEmployment(employment, [&] { overtime += OvertimeToPay::of(filed.position, filed.wages.to); });
    }
};

// The counterpart of Pay for the income part. It is filled separately because a position may count
// in one of them and not in the other.
struct Income {
    PayslipSummary summary = PayslipSummary(payslipSummaryPlaces);
    std::vector<PaidList> lists;
    Span payments;
    ShownBenefits benefits;

    void add(const FiledPosition &filed, const std::vector<FieldAmount> &fields) {
        for (const auto &[field, amount] : fields) {
            AddPasekSysSum(summary, field, MmDM->nameOfField(field), amount.toDouble());
            // A zero amount still reaches the summary above, but it mustn't mark the position as
            // one that paid a benefit.
            if (amount == Money())
                continue;
            if (std::ranges::count(fieldLists::sicknessBenefits, field) > 0)
                benefits.sicknessPositions.push_back(filed.position);
            if (std::ranges::count(fieldLists::maternityBenefits, field) > 0)
                benefits.maternityPositions.push_back(filed.position);
        }
        lists.push_back(paidList(filed, fields));
        payments.add(filed.paid);
    }
};

QString cardText(TDateTime month) {
    const DateParts date = decodeDate(month);
    return u"%1'%2"_s.arg(date.month).arg(date.year);
}

// All that the payslip is made of.
struct File {
    // The chosen months, not the dates found on the lists; those are in the spans of Pay and
    // Income.
    DayRange payments;
    Pay pay;
    Income income;
    QStringList insuranceTitles;
    int employment = 0; // the last one that was paid

    static File read();
};

File File::read() {
    const FilePayslipOptions options = filePayslipOptions();
    // Both ranges are worked out before anything is reset or read, so wrongly chosen months throw
    // here and leave the state below untouched.
    const DayRange cards = options.cards(), payments = options.payments();
    forgetWhatWasPrinted();
    PrepareKolSkl();
    // The current employment is only a starting value, which stays if no position is found.
    File file = {.payments = payments, .employment = PDM->ZatrT[u"X_I"].AsInteger()};
    for (const FiledPosition &filed : filedPositions(payments, cards)) {
        const std::vector<FieldAmount> fields = fieldsOf(filed.position, filed.layout);
        // The query returns positions that match either range, and these two tests sort them. Take
        // January for both ranges and both options on: a list with a January card paid in February
        // goes into the pay but not into the income.
        if (options.mainPasekWgKartoteki ? cards.has(filed.card) : payments.has(filed.paid))
            file.pay.add(filed, fields);
        if (options.mainPasekWgWyplaty ? payments.has(filed.paid) : cards.has(filed.card))
            file.income.add(filed, fields);
        // Titles are collected from every position the query returned, including one that neither
        // test took, and each is kept once in the order met.
        if (!filed.insuranceTitle.isEmpty() && !file.insuranceTitles.contains(filed.insuranceTitle))
            file.insuranceTitles += filed.insuranceTitle;
        // The employment of a position that counted as pay has precedence; until there is one, the
        // latest position read decides.
        file.employment = file.pay.employment != 0 ? file.pay.employment : filed.employment;
    }
    return file;
}

void setLists(BuiltInDocument &document, const File &file) {
    const auto setSpan = [&](QStringView tag, const Span &span, QString (*text)(TDateTime)) {
        // Without any date the tag gets a hard space as markup, whereas dates go in as plain text.
        document.set(tag, span.days ? TagText(text(span.days->from) + u" : "_s + text(span.days->to))
                                    : TagText::markup(u"&nbsp;"_s));
    };
    setSpan(u"#Lista_Data_wypłaty#", file.pay.payments, dateText);
    setSpan(u"#Lista_Kartoteka#", file.pay.cards, cardText);
    setSpan(u"#Lista_Okres#", file.pay.wages, dateText);
    setSpan(u"#Dochód_Data_wypłaty#", file.income.payments, dateText);
    // Padding to seven characters gives single-digit months a leading zero: 3'2024 becomes
    // 03'2024, and 10'2024 stays as it is.
    document.set(u"#Dochód_Data_Od#", cardText(file.payments.from).rightJustified(7, u'0'));
    setInsuranceTitles(document, file.insuranceTitles.join(u','));
    setRows(document, u"#Lista_wypłat#", paidListRows(file.pay.lists));
    setRows(document, u"#Lista_wypłat_dochody#", paidListRows(file.income.lists));
}

void setAbsences(BuiltInDocument &document, const File &file) {
    const DateParts last = decodeDate(file.payments.to);
    // Copied because the declaration is added to it, while the file itself stays constant.
    ShownBenefits shown = file.income.benefits;
    // The month comes from the end of the chosen payments: for a range that ends in March 2024 the
    // text is 01032024.
    shown.declaration = u"01%1%2"_s.arg(last.month, 2, 10, QChar(u'0')).arg(last.year);
    const PayslipAbsences absences =
        payslipAbsences(reportedBenefits(), reportedBreaks(file.payments), shown);
    setRows(document, u"#Absencja#", absences.withoutMaternity);
    setRows(document, u"#Absencja_plus_macierzyński#", absences.all);
    // The flag follows from comparing the two sets of rows, so it is raised only when leaving
    // maternity out really changes the table.
    document.setFlag(u"#Jest_macierzyński#", absences.all != absences.withoutMaternity);
}

void fillFilePayslip(BuiltInDocument &document) {
    const PayslipSettings settings = PayslipSettings::read();
    const File file = File::read();
    document.SetTagValue(u"#HTMLTitle#"_s, QString());
    setSettings(document, settings, settings.showTime());
    setLists(document, file);
    setPay(document, file.pay.lines, file.income.summary);
    // Gathered in one function because it has to run within the employment found in the file,
    // which needn't be the one currently selected.
    const auto describeEmployment = [&] {
        const std::optional<DayRange> &wages = file.pay.wages.days, &payments = file.pay.payments.days;
        setEmployee(document, wages);
        // Both spans are empty if no position counted as pay, and then working time and balances
        // are left out; the employee and the absences are set regardless.
        if (settings.showTime() && wages)
            setWorkingTime(document, *wages, settings, file.pay.overtime);
        if (settings.SLD && payments)
            setBalances(document, *payments);
        setAbsences(document, file);
    };
    // The fallback still fills these tags when there is no employment to switch to.
    if (!atEmployment(file.employment, describeEmployment))
        describeEmployment(); // nobody has employed him yet
}

const DocumentContent::Registration filePayslip{{
    .document = 47,
    .tags = payslipTags({{u"#Dochód_Data_wypłaty#"},
                         {u"#Dochód_Data_Od#"},
                         {u"#Lista_wypłat#"},
                         {u"#Lista_wypłat_dochody#"},
                         {u"#Absencja#"},
                         {u"#Absencja_plus_macierzyński#"},
                         {u"#Jest_macierzyński#"}}),
    .fill = fillFilePayslip,
    .around = withDetailsOfEmployee,
}};

} // namespace
