/*
 * Turns template lines into text, one at a time, and keeps the counters, open conditions and loop
 * that earlier lines have set. CompileLine puts values in first, then runs a counter or condition
 * command, then a loop command. After #LOOP the lines come back raw until #ENDLOOP#, for the
 * caller to collect. He then hands them to compilePass, once for each record, and calls endLoop
 * before the next loop may begin.
 */
#include "documents/engine/line_compiler.h"

#include "documents/engine/conditions.h"
#include "documents/engine/tag_modifiers.h"
#include "documents/tag_categories.h"
#include "foundation/messages.h"
#include "foundation/my_lib_text.h"
#include "platform/system/exception.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

const QString noLoop = u"Nieznany loopPrefix"_s; // no tag has it

// From a place up to the next mark, or to the end without one.
QString upTo(const QString &text, qsizetype first, QChar mark) {
    const qsizetype end = text.indexOf(mark, first);
    return text.mid(first, end < 0 ? -1 : end - first);
}

// The word still has its "#", so "#FF00AA" has 7 characters. A quotation mark may hang on at the
// end, as CheckLineTags doesn't stop at one.
bool IsColourCode(QString word) {
    if (word.endsWith(u'"'))
        word.chop(1);
    return word.size() == 7 &&
           std::all_of(word.begin() + 1, word.end(), [](QChar c) { return isxdigit(c.toLatin1()); });
}

} // namespace

LineCompiler::LineCompiler(previewOps mode, wrnOps WarningMode, const TemplateTags &tags, Names names)
    : mode(mode), WarningMode(WarningMode), tags(tags), names(std::move(names)), loopPrefix(noLoop) {}

CompiledLine LineCompiler::CompileLine(const QString &source) {
    // Tested before all else, so such lines vanish inside a loop too.
    if (source.startsWith(u"//"))
        return {};
    CompiledLine line{.text = source};
    // While a loop is collected its lines stay raw, as their values change with each pass. Only
    // the loop commands are looked for, to find the end.
    if (!FCompileLoopOn) {
        substitute(line);
        if (runCounterCommand(line.text))
            line.text = LineText(u" "_s);
        // The condition command must run before isShown is asked: a hidden branch would otherwise
        // never see the #ELSE# or #ENDIF# that ends it.
        if (runConditionCommand(line.text) || !isShown()) {
            line.text.clear();
            return line;
        }
    }
    if (runLoopCommand(line.text))
        return {};
    // What was put in is gone from the text by now, so only tags that nothing has replaced are
    // checked.
    if (mode == previewNoData && !FCompileLoopOn)
        CheckLineTags(line.text.text());
    return line;
}

// The counter goes up first, so that tags read the record of this pass. With two records, passes 1
// and 2 are shown; pass 3 finds 2 < 3 and gives noRecord, and what it left in shown is incomplete.
// Without data nothing sets compileLoopStop, so noRecord never comes and the caller has to limit
// the passes himself.
LineCompiler::Pass LineCompiler::compilePass(const QStringList &lines, std::vector<CompiledLine> &shown) {
    const auto countersBefore = TempValues;
    const auto conditionsBefore = IfStack;
    ++compileLoopCounter;
    compileLoopStop = compileLoopFoundTag = false;
    shown.clear();
    for (const QString &source : lines) {
        shown.push_back(CompileLine(source));
        if (compileLoopStop) {
            TempValues = countersBefore;
            IfStack = conditionsBefore;
            return Pass::noRecord;
        }
    }
    // When no tag of the loop was replaced, nothing in the text depends on the record, and further
    // passes might never come to an end.
    return mode == previewWithData && !compileLoopFoundTag ? Pass::noLoopTag : Pass::shown;
}

// Until this is called, the raised counter makes a further #LOOP fail as nested.
void LineCompiler::endLoop() {
    loopPrefix = noLoop;
    compileLoopCounter = 0;
    compileLoopStop = false;
}

// --- Tags

void LineCompiler::substitute(CompiledLine &compiled) {
    LineText &line = compiled.text;
    // A value that is put in stands behind a mark of LineText, so later steps don't take its
    // content for a tag, a function or a command. The functions come first, while the tags in the
    // line are still there by name.
    if (mode == previewWithData) {
        ReplaceObliczFunctions(line, tags, {loopPrefix, compileLoopCounter});
        ReplaceSqlFunctions(line);
        replaceTags(line, tags.common);
        replaceTags(line, tags.document);
    } else {
        replaceFilledTags(line);
    }
    replaceSystemTags(line);
    for (const Counter &counter : TempValues)
        line.replaceAll(u'#' + counter.Name + u'#', counter.Value);
    ProcessFieldFunctions(line, compiled.asks);
    if (mode == previewNoData)
        replacePictures(line);
}

void LineCompiler::replaceTags(LineText &line, const TagTable &table) {
    for (const TTag *tag : table.standingIn(line.text())) {
        replaceTag(line, *tag);
        // The record doesn't exist, and compilePass drops the whole pass; an empty line runs no
        // command until then.
        if (compileLoopStop)
            return line.clear();
    }
}

void LineCompiler::replaceTag(LineText &line, const TTag &tag) {
    const TagText *value = &tag.Value;
    // Only tags with the loop's prefix follow the record; others keep their single value in each
    // pass.
    if (compileLoopCounter > 0 && TagPrefix(tag.Name) == loopPrefix) {
        compileLoopFoundTag = true;
        if (int(tag.AValue.size()) < compileLoopCounter) {
            compileLoopStop = true;
            return;
        }
        // Passes count from 1, the values from 0.
        value = &tag.AValue[size_t(compileLoopCounter - 1)];
    }
    for (qsizetype at = line.text().indexOf(tag.Name); at >= 0; at = line.text().indexOf(tag.Name, at)) {
        const ModifiedTag modified =
            modifiedTag(QStringView(line.text()).sliced(at + tag.Name.size()), *value, tag.AValue);
        // The modifier goes out with its tag, and the search continues behind the new mark. A tag
        // of 7 characters at 10 with a modifier of 4 gives way to 3 characters, and the next
        // search starts at 13.
        at = line.replace(at, tag.Name.size() + modified.length, withSystemTags(modified.value));
    }
}

// A document's own markup may show the system's pictures and colours.
TagText LineCompiler::withSystemTags(TagText value) const {
    // In plain data a system tag remains text, as it came from the user's records and not from a
    // layout.
    if (value.isMarkup)
        for (const TTag *tag : tags.system.standingIn(value.text))
            value.text.replace(tag->Name, tag->Value.text);
    return value;
}

void LineCompiler::replaceSystemTags(LineText &line) const {
    for (const TTag *tag : tags.system.standingIn(line.text()))
        line.replaceAll(tag->Name, tag->Value);
}

// Some tags of a document have their values already while it is only laid out.
void LineCompiler::replaceFilledTags(LineText &line) const {
    for (const TTag *tag : tags.document.standingIn(line.text()))
        if (tag->Name.contains(u"#$"))
            line.replaceAll(tag->Name, tag->Value);
}

// A picture that only data would tell is shown as an empty box.
void LineCompiler::replacePictures(LineText &line) const {
    static constexpr qsizetype longestTag = 245;
    const QString &text = line.text();
    for (const QStringView source : {u"src=\"#", u"src=#"}) {
        const qsizetype picture = text.indexOf(u"<img", 0, Qt::CaseInsensitive);
        const qsizetype found = picture < 0 ? -1 : text.indexOf(source, picture, Qt::CaseInsensitive);
        if (found < 0)
            continue;
        // The source ends with the "#" of the tag, hence the -1: with src="# found at 5, the tag
        // begins at 10.
        const qsizetype from = found + source.size() - 1, to = text.indexOf(u'#', from + 1);
        if (to >= 0 && to - from <= longestTag)
            line.replace(from, to + 1 - from, tags.system.find(u"#˙#"_s)->Value);
        // At most one picture in a line is replaced.
        return;
    }
}

// --- Counters

bool LineCompiler::startsWithCommand(const LineText &line, QStringView command) const {
    // Each test also checks the line: a command that stands further on throws, even if the line
    // turns out to be of another kind. Values don't count, as they are behind marks.
    const qsizetype at = line.text().indexOf(command);
    if (at > 0)
        throw Exception(u"Polecenie %1 musi występować na początku linii"_s.arg(
            command.endsWith(u'#') ? command.chopped(1) : command));
    return at == 0;
}

bool LineCompiler::runCounterCommand(const LineText &line) {
    struct Command {
        QStringView word;
        bool isZero;
    };
    for (const Command &command : {Command{u"#ZERO", true}, {u"#INC1", false}, {u"#INC", false}}) {
        if (!startsWithCommand(line, command.word))
            continue;
        static constexpr qsizetype longestAmount = 100;
        const QString text = line.plain();
        // Only the first comma separates, so an amount may have one of its own: "(Suma,12,50)"
        // gives the name "Suma" and the amount "12,50". Without a comma the amount is 1.
        const QString arguments = upTo(text, text.indexOf(u'(') + 1, u')');
        const QString name = upTo(arguments, 0, u',');
        const QString amount =
            name.size() < arguments.size() ? arguments.mid(name.size() + 1, longestAmount) : u"1"_s;
        // This makes the counter known even in a hidden branch, so that its tag is replaced in
        // later lines and not reported as unknown.
        if (!command.isZero && mode == previewNoData)
            AddToCounter(name, u"0"_s);
        // A hidden branch leaves the counter alone, but the line is still used up as a command.
        if (isShown())
            AddToCounter(name, command.isZero ? u"1"_s : amount);
        return true;
    }
    return false;
}

void LineCompiler::AddToCounter(const QString &name, const QString &amount) {
    const auto counter = std::ranges::find(TempValues, name, &Counter::Name);
    // The first amount is stored unread; one that is no number throws only when something is added
    // to it.
    if (counter == TempValues.end()) {
        TempValues.push_back({name, amount});
        return;
    }
    const auto sum = [&](auto read) { return read(counter->Value) + read(amount); };
    const auto notNumber = [](const QString &text) {
        return Exception(u"'%1' nie jest poprawną liczbą"_s.arg(text));
    };
    // A comma on either side makes both sides amounts, so a counter of "2" can take "1,50".
    if (counter->Value.contains(u',') || amount.contains(u',')) {
        counter->Value = currencyText(sum([&](const QString &text) {
            const auto read = readAmount(text);
            if (!read)
                throw notNumber(text);
            return *read;
        }));
        return;
    }
    // Both sides have to fit an int, and so their sum can't overflow a qint64. A counter that has
    // grown past an int throws at the next addition.
    counter->Value = QString::number(sum([&](const QString &text) {
        bool isNumber = false;
        const qint64 read = text.trimmed().toInt(&isNumber);
        if (!isNumber)
            throw notNumber(text);
        return read;
    }));
}

// --- Conditions

bool LineCompiler::isShown() const { return std::ranges::all_of(IfStack, std::identity()); }

bool LineCompiler::runConditionCommand(const LineText &line) {
    if (startsWithCommand(line, u"#IF")) {
        // The character after "#IF" is skipped, whatever it is: "#IF Kwota>"1000"#" gives
        // "#Kwota>"1000"#". The text is taken with its marks, so that signs inside a value don't
        // disturb the parsing.
        const QString condition = u'#' + upTo(line.text(), 4, u'#') + u'#';
        // A condition is pushed within a hidden branch too, as each #ENDIF# takes one off. Without
        // data it counts as true, and what follows #ELSE# is hidden.
        IfStack.push_back(mode == previewNoData || EvaluateCondition(line, condition));
        return true;
    }
    if (startsWithCommand(line, u"#ELSE#")) {
        if (IfStack.empty())
            fail(u"zagubione polecenie #ELSE#"_s);
        IfStack.back() = !IfStack.back();
        return true;
    }
    if (startsWithCommand(line, u"#ENDIF#")) {
        if (IfStack.empty())
            fail(u"zagubione polecenie #ENDIF#"_s);
        IfStack.pop_back();
        return true;
    }
    return false;
}

bool LineCompiler::EvaluateCondition(const LineText &line, const QString &text) {
    const TemplateCondition condition = parsedCondition(text);
    if (condition.comparison.isNull())
        return StrToBool(GetTagValue(condition.left));
    // Takes off the "#" at both ends before the marks are turned back into values.
    const auto literal = [&](const QString &operand) {
        return line.plain(operand.mid(1, operand.size() - 2));
    };
    // A value that was put in is compared as it is; else letters name a tag.
    const bool leftIsTag =
        condition.rightIsTag || (!LineText::hasMarks(condition.left) && HasLetters(condition.left));
    // In "#Kwota>"1000"#" the left side has letters and no mark, so the value of "#Kwota#" is
    // looked up and compared with 1000.
    const QString left = leftIsTag ? GetTagValue(condition.left) : literal(condition.left);
    const QString right = condition.rightIsTag ? GetTagValue(condition.right) : line.plain(condition.right);
    return comparisonHolds(left, condition.comparison, right);
}

// The document's tags win over common ones, and those over the system's. Only common tags follow
// the record of the loop; past the last one the pass is stopped. An unknown name gives a warning
// and an empty text.
QString LineCompiler::GetTagValue(const QString &name) {
    if (const TTag *tag = tags.document.find(name))
        return tag->Value.text;
    if (const TTag *tag = tags.common.find(name)) {
        if (compileLoopCounter == 0 || TagPrefix(name) != loopPrefix)
            return tag->Value.text;
        if (int(tag->AValue.size()) >= compileLoopCounter)
            return tag->AValue[size_t(compileLoopCounter - 1)].text;
        compileLoopStop = true;
        return {};
    }
    if (const TTag *tag = tags.system.find(name))
        return tag->Value.text;
    warn(10, u"nieznany tag warunkowy (%1)"_s.arg(name));
    return {};
}

// --- Loops

bool LineCompiler::runLoopCommand(const LineText &line) {
    if (startsWithCommand(line, u"#LOOP")) {
        beginLoop(line);
        return true;
    }
    if (startsWithCommand(line, u"#ENDLOOP#")) {
        if (!FCompileLoopOn)
            fail(u"zagubione polecenie #ENDLOOP#"_s);
        // Ends the collecting only: loopPrefix stays set, as the passes that follow need it.
        FCompileLoopOn = false;
        return true;
    }
    return false;
}

void LineCompiler::beginLoop(const LineText &line) {
    // The second test catches a #LOOP in a line that compilePass is running.
    if (FCompileLoopOn || compileLoopCounter > 0)
        fail(u"zagnieżdżone polecenie pętli (%1)"_s.arg(line.plain()));
    if (isIfOpen())
        throw Exception(
            u"Błąd składni makiety. W obecnej wersji programu pętla i instrukja warunkowa muszą być "
            "rozdzielne"_s);
    // Six characters are "#LOOP" and the one after it, so "#LOOP Pozycje#" gives "Pozycje".
    const QString category = upTo(line.plain(), 6, u'#');
    loopPrefix = CategoryPrefix(category);
    if (loopPrefix.isEmpty()) {
        compileOK = false;
        warn(8, u"pętla po nieznanym tagu (%1)"_s.arg(category));
    }
    // Set for an unknown category too, or its #ENDLOOP# would be reported as lost.
    FCompileLoopOn = true;
}

// --- Checks without data

void LineCompiler::CheckLineTags(const QString &text) {
    for (qsizetype from = text.indexOf(u'#'); from >= 0; from = text.indexOf(u'#', from)) {
        qsizetype end = from + 1;
        while (end < text.size() && !u"# <>\u00A0"_s.contains(text[end]))
            ++end;
        if (end == text.size())
            return;
        const QString word = text.sliced(from, end - from);
        if (text[end] == u'#') {
            CheckTag(word + u'#');
            // Steps over the closing "#", which would otherwise open the next tag. In "#A# #B "
            // the tag "#A#" is looked up, and "#B" is reported as unclosed.
            ++end;
        } else if (!IsColourCode(word)) {
            compileOK = false;
            warn(9, u"niezamknięty tag (%1)"_s.arg(word));
        }
        from = end;
    }
}

void LineCompiler::CheckTag(const QString &word) {
    if (tags.system.contains(word) || tags.common.contains(word) || tags.document.contains(word))
        return;
    compileOK = false;
    warn(7, u"nieznany tag (%1)"_s.arg(word));
}

// --- Messages

QString LineCompiler::place() const {
    return u" w makiecie %1 dokumentu %2"_s.arg(Lib::PLUpperCase(names.templateName),
                                                Lib::PLUpperCase(names.document));
}

void LineCompiler::warn(int number, const QString &complaint) {
    // Silence affects the message only; compileOK is set by the callers in both modes.
    if (WarningMode == wrnAloud)
        CondWarnMsg(number, u"Błąd składni - "_s + complaint + place());
}

void LineCompiler::fail(const QString &complaint) const {
    throw Exception(u"Błąd składni - "_s + complaint + place());
}
