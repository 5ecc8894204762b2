/*
 * Turns template lines into pages. render compiles each line, lets followRecords choose the line
 * to go on with, and then either places the finished text on the current page or gathers the
 * source line for a LOOP that expandLoop repeats once it closes. Finishing a line may ask the
 * database for a condition, a count or a value. Conditions stay in force from line to line, so
 * lines have to be handled in their order. A page goes to the write callback at each break and at
 * the end.
 */
#include "documents/engine/rendering.h"

#include "documents/engine/kept_row.h"
#include "documents/engine/tag_modifiers.h"
#include "documents/engine/template_sql.h"
#include "foundation/messages.h"
#include "platform/ado/ado_query.h"
#include "tables/host_rows.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// The first value that the company's database answers; none also after an error.
std::optional<QString> answerOf(const QString &statement) {
    std::optional<QString> answer;
    try {
        askForTemplate(statement, [&](TADOQuery &rows) {
            // An empty first field is still an answer and makes the line vanish; with no row the
            // caller keeps its text.
            if (!rows.IsEmpty())
                answer = rows.Fields().front()->Value().toString();
        });
    } catch (const Exception &) { // the line keeps the text of the statement
    }
    return answer;
}

// None when the server can't tell.
std::optional<bool> findsRow(const QString &condition) {
    std::optional<bool> found;
    try {
        askForTemplate(u"select 1 where "_s + condition, [&](TADOQuery &rows) { found = !rows.IsEmpty(); });
    } catch (const Exception &) { // then it is unknown
    }
    return found;
}

} // namespace

// {table.^BEGINLOOP}: the lines up to {table.^ENDLOOP} are repeated for each row that the table shows.
struct Rendering::RecordLoop {
    RecordLoop(RADOTable &table, qsizetype begin)
        : table(table), begin(begin), rows(table.RecordCount()), hostsDetails(table), hostsRow(table) {
        table.First();
    }

    // A template may move the table back, so the rows are counted.
    bool toNextRow() {
        table.Next();
        // With three rows the third call gives false at the latest. The lines have passed once
        // before the first call, so an empty table still gets one pass.
        return ++passes < rows && !table.Eof();
    }

    RADOTable &table;
    const qsizetype begin;
    const int rows;
    int passes = 0;
    const HostRows hostsDetails;
    const KeptRow hostsRow; // returns before them
};

Rendering::Rendering(previewOps mode, LineCompiler &compiler, WritePage write)
    : mode(mode), compiler(compiler), write(std::move(write)) {}

Rendering::~Rendering() = default;

void Rendering::render(const QStringList &Lines) {
    const auto checkConditionsClosed = [&] {
        if (compiler.isIfOpen())
            throw Exception(u"Niezamknięte polecenie warunkowe (brak #ENDIF)"_s);
    };
    for (qsizetype at = firstLineOfPage(Lines); at < Lines.size();) {
        const QString &source = Lines[at];
        if (isPageBreak(source)) {
            if (mode == previewWithData)
                checkConditionsClosed();
            breakPage();
            ++at;
            continue;
        }
        // Read before CompileLine, which may change it: going from collecting to not collecting
        // means that the LOOP has closed here.
        const bool wasCollecting = compiler.isCollecting();
        const CompiledLine line = compiler.CompileLine(source);
        at = followRecords(at, line.asks);
        if (!compiler.isCollecting() && wasCollecting)
            expandLoop();
        else if (!compiler.isCollecting())
            place(line);
        else if (!line.text.isEmpty())
            loopLines.append(source);
    }
    checkConditionsClosed();
    write(page, lines);
}

void Rendering::breakPage() {
    write(page++, lines);
    lines.clear();
}

void Rendering::place(const CompiledLine &line) {
    if (const QString text = finished(line.text, line.asks); !text.isEmpty())
        lines.append(text);
}

void Rendering::expandLoop() {
    std::vector<CompiledLine> pass;
    for (;;) {
        const LineCompiler::Pass outcome = compiler.compilePass(loopLines, pass);
        if (outcome == LineCompiler::Pass::noLoopTag)
            ErrorMsg(
                u"Błąd instrukcji LOOP..ENDLOOP - nie znaleziono żadnego taga z wielokrotnymi wartościami"_s);
        if (outcome != LineCompiler::Pass::shown)
            break;
        for (const CompiledLine &line : pass) {
            if (line.text.text().contains(u"LOOP NEW PAGE")) {
                breakPage();
                ++loopBreaks;
            } else {
                place(line);
            }
        }
        if (mode == previewNoData)
            break;
    }
    compiler.endLoop();
    loopLines.clear();
}

// --- What the functions of a line ask for

bool Rendering::isShown() const { return std::ranges::all_of(conditions, &SqlCondition::holds); }

void Rendering::followConditions(const LineText &line, const FieldMarkers &asks) {
    if (asks.IfStarted) {
        // The first {^IF} uses slot 1, so slot 0 stands for no open condition; the cap keeps the
        // index inside the array.
        level = std::min(level + 1, levels - 1);
        conditions[level].condition = line.sql();
    }
    SqlCondition &current = conditions[level];
    // An else asks the kept condition again and takes the opposite: a found row gives true !=
    // true, so false. Without an answer, holds stays as it was.
    if (asks.IfStarted || asks.ElseStarted)
        if (const auto found = findsRow(current.condition))
            current.holds = *found != asks.ElseStarted;
    if (asks.IfEnded) {
        // isShown looks at all slots, so a closed level has to hold again, or it would go on
        // hiding lines.
        current.holds = true;
        level = std::max(level - 1, 0);
    }
}

QString Rendering::finished(LineText line, const FieldMarkers &asks) {
    // The markers go first because line.sql() becomes a condition or a statement, where they don't
    // belong.
    for (const QStringView marker : {u"{^IF}", u"{^COUNT}", u"{^SQL}", u"{^WORD}"})
        line.remove(marker.toString());
    followConditions(line, asks);
    if (asks.IfStarted || !isShown() || line.isEmpty())
        return {};
    QString text = line.html();
    if (asks.CountStarted)
        text = answerOf(u"select "_s + line.sql()).value_or(text);
    else if (asks.SQLStarted)
        text = answerOf(line.sql()).value_or(text);
    if (asks.WordStarted && readAmount(text))
        text = AmountInWords(text);
    return text;
}

qsizetype Rendering::followRecords(qsizetype line, const FieldMarkers &asks) {
    if (asks.LoopStarted && asks.LoopTable) {
        // The old loop must give its table back before the new one notes where the table stands
        // and goes to its first row; make_unique alone would destroy it afterwards.
        records.reset();
        records = std::make_unique<RecordLoop>(*asks.LoopTable, line);
    } else if (asks.LoopEnded && records) {
        static constexpr int passesWithoutData = 3;
        // Without data the passes reach 1 and 2, which go back, and end at 3, so the lines are run
        // through three times.
        const bool again =
            mode == previewWithData ? records->toNextRow() : ++records->passes < passesWithoutData;
        if (again)
            return records->begin + 1;
        records.reset();
    }
    return line + 1;
}
