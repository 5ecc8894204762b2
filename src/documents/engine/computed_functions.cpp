#include "documents/engine/template_functions.h"

#include "documents/earnings_certificate/certificate_options.h"
#include "documents/engine/tag_modifiers.h"
#include "documents/engine/template_sql.h"
#include "documents/serial_period.h"
#include "foundation/dates/okres.h"
#include "foundation/expression.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/my_lib_text.h"
#include "foundation/rounding.h"
#include "personnel/personnel_module.h"
#include "platform/ado/ado_query.h"
#include "platform/system/decimal_point.h"
#include "platform/system/exception.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"
#include "tables/column_rights.h"
#include "tables/session_values.h"

using namespace Qt::StringLiterals;

namespace {

const QString sumOfLoop = u"$Suma"_s, inWords = u"$Słownie"_s, asDate = u"$Data"_s;

// The braces behind a function's name, and what stands between them.
struct Call {
    qsizetype at, end; // behind the closing brace
    QString argument;
};

std::optional<Call> nextCall(const QString &line, QStringView function, bool upToLastBrace) {
    const qsizetype at = line.indexOf(function);
    if (at < 0)
        return std::nullopt;
    const qsizetype begin = line.indexOf(u'{', at);
    const qsizetype end = upToLastBrace ? line.lastIndexOf(u'}') : line.indexOf(u'}', begin);
    if (begin < 0 || end < begin)
        throw Exception(u"Błąd składni funkcji %1()"_s.arg(function.sliced(1)));
    return Call{at, end + 1, line.sliced(begin + 1, end - begin - 1)};
}

bool follows(const QString &line, qsizetype at, const QString &modifier) {
    return QStringView(line).sliced(at).startsWith(modifier);
}

// The day on which the current employment has earned so many years for leave.
double dayOfLeaveSeniority(int years) {
    try {
        return PDM ? PDM->DzienNaStaz(PDM->ZatrT[u"X_I"].AsInteger(), stazUrlop, 0, {.Year = quint16(years)},
                                      true, false)
                   : 0;
    } catch (const Exception &) {
        return 0;
    }
}

// The amounts of the tags of one expression, which names them "[n]".
class ExpressionSlots {
public:
    void take(QString &expression, const TagTable &tags, const LoopPass &pass) {
        for (const TTag *tag : tags.standingIn(expression)) {
            putSlot(expression, tag->Name + sumOfLoop, SumLoopValues(tag->AValue));
            putSlot(expression, tag->Name, readAmount(valueOf(*tag, pass)).value_or(Money()));
        }
    }

    double operator()(int slot) const {
        return slot >= 0 && slot < int(amounts.size()) ? amounts[size_t(slot)].toDouble() : 0;
    }

private:
    static QString valueOf(const TTag &tag, const LoopPass &pass) {
        if (pass.number == 0 || TagPrefix(tag.Name) != pass.prefix)
            return tag.Value.text;
        return pass.number <= int(tag.AValue.size()) ? tag.AValue[size_t(pass.number - 1)].text : QString();
    }

    void putSlot(QString &expression, const QString &written, Money amount) {
        if (!expression.contains(written))
            return;
        expression.replace(written, u"[%1]"_s.arg(amounts.size()));
        amounts.push_back(amount);
    }

    std::vector<Money> amounts;
};

// What users write in a statement is put in as SQL writes it, whatever it holds.
QString quotedDate(TDateTime date) { return MyFormatDateTime(MainVar::SQLDateFormat, date); }

QString literal(const TField &field) {
    if (holdsPassword(field))
        return u"''"_s;
    const TFieldType type = field.DataType();
    if (isTextType(type) || isMemoType(type))
        return u'\'' + DoubleAsterisks(field.AsString()) + u'\'';
    switch (type) {
    case TFieldType::Integer:
    case TFieldType::AutoInc:
    case TFieldType::SmallInt:
        return field.AsString();
    case TFieldType::Float:
        return floatToStr(field.AsFloat(), 15, withDecimalPoint());
    case TFieldType::Currency:
        return floatToStr(field.AsCurrency(), 19, withDecimalPoint());
    case TFieldType::Boolean:
        return u'\'' + MyLib::BoolToStr(field.AsBoolean()) + u'\'';
    case TFieldType::Date:
    case TFieldType::DateTime:
        return quotedDate(field.AsDateTime());
    case TFieldType::Time:
        return floatToStr(timeOf(field.AsDateTime()), 15, withDecimalPoint());
    default:
        return {};
    }
}

int keyOfCurrentRow(const RADOTable &table) { return table.Active() ? table[u"X_I"].AsInteger() : 0; }

QString sessionValueText(QStringView mark) {
    if (mark == u"<USERNAME>")
        return DoubleAsterisks(MainVar::mainUserName);
    if (mark == u"<PRACIDE>")
        return QString::number(PDM ? keyOfCurrentRow(*PDM->PracownikT) : 0);
    if (mark == u"<ZATRIDE>")
        return QString::number(PDM ? keyOfCurrentRow(*PDM->ZatrT) : 0);
    if (mark == u"<ZASWIADCZENIE.OD>")
        return quotedDate(certificateOptions().lists().period().from);
    if (mark == u"<ZASWIADCZENIE.DO>")
        return quotedDate(certificateOptions().lists().period().to);
    if (mark == u"<ZASWIADCZENIE.WG>")
        return QString::number(certificateOptions().certDateBasis);
    if (mark == u"<SERYJNE.OD>")
        return quotedDate(serialPeriod().SeryjneOd);
    if (mark == u"<SERYJNE.DO>")
        return quotedDate(serialPeriod().SeryjneDo);
    const SessionValue *found = findSessionValue(mark);
    return found ? found->value() : mark.toString();
}

// Nothing for a statement that names an unknown table.
QString PrepareSqlText(const QString &statement) {
    QString result;
    for (qsizetype at = 0; at < statement.size();) {
        const QChar closing = statement[at] == u'{' ? u'}' : statement[at] == u'<' ? u'>' : QChar();
        const qsizetype end = closing.isNull() ? -1 : statement.indexOf(closing, at);
        if (end < 0) {
            result += statement[at++];
            continue;
        }
        const QString inside = statement.sliced(at + 1, end - at - 1);
        if (closing == u'>') {
            const QString mark = u'<' + inside + u'>', value = sessionValueText(mark);
            // Else it is a comparison, and a mark may begin within it.
            result += value == mark ? u"<"_s : value;
            at = value == mark ? at + 1 : end + 1;
            continue;
        }
        const qsizetype point = inside.indexOf(u'.');
        const RADOTable *table = RADOTable::FindTableByName(inside.first(std::max<qsizetype>(point, 0)));
        if (!table)
            return {};
        if (const TField *field = table->FindField(inside.sliced(point + 1)))
            result += literal(*field);
        at = end + 1;
    }
    return result;
}

// One value, or rows of a table in HTML. What a template's statement returns is markup.
QString answerAsMarkup(TADOQuery &rows) {
    if (rows.FieldCount() <= 1)
        return rows.IsEmpty() ? QString() : rows.Fields().front()->AsString();
    QString markup;
    for (; !rows.Eof(); rows.Next()) {
        markup += u"<tr>";
        for (const TField *field : rows.Fields())
            markup += u"<td>%1</td>"_s.arg(field->AsString());
        markup += u"</tr>";
    }
    return markup;
}

double EvaluateExpression(QString expression, const TemplateTags &tags, const LoopPass &pass) {
    ExpressionSlots slots;
    slots.take(expression, tags.common, pass);
    slots.take(expression, tags.document, pass);
    static constexpr int leaveSeniority = 1;
    return MyRound(Analyze(expression, slots,
                           [](int kind, int argument) {
                               return kind == leaveSeniority ? dayOfLeaveSeniority(argument) : 0;
                           }),
                   -2);
}

} // namespace

void ReplaceObliczFunctions(LineText &line, const TemplateTags &tags, const LoopPass &pass) {
    while (const auto call = nextCall(line.text(), u"$Oblicz", false)) {
        const bool isInWords = follows(line.text(), call->end, inWords),
                   isDate = follows(line.text(), call->end, asDate);
        QString answer;
        try {
            const double value = EvaluateExpression(call->argument, tags, pass);
            if (!isDate)
                answer = currencyText(Money::fromDouble(value));
            else if (const TDateTime date = std::trunc(value); date != 0) // else there is none
                answer = dateToStr(date);
            if (isInWords)
                answer = AmountInWords(answer);
        } catch (const Exception &) { // more than any amount can hold prints nothing
        }
        const qsizetype modifier = isInWords ? inWords.size() : isDate ? asDate.size() : 0;
        line.replace(call->at, call->end + modifier - call->at, answer);
    }
}

void ReplaceSqlFunctions(LineText &line) {
    while (const auto call = nextCall(line.text(), u"$SQL", true)) {
        QString statement = line.sql(call->argument);
        if (const qsizetype blank = statement.indexOf(QChar::Nbsp); blank >= 0)
            statement[blank] = u' ';
        const bool isInWords = follows(line.text(), call->end, inWords);
        QString answer;
        try {
            if (const QString prepared = PrepareSqlText(statement); !prepared.isEmpty())
                askForTemplate(prepared, [&](TADOQuery &rows) { answer = answerAsMarkup(rows); });
        } catch (const Exception &) { // a statement that fails prints nothing
        }
        line.replace(call->at, call->end + (isInWords ? inWords.size() : 0) - call->at,
                     isInWords ? TagText(AmountInWords(answer)) : TagText::markup(answer));
    }
}
