#pragma once

#include "documents/engine/line_text.h"
#include "documents/engine/template_functions.h"

enum previewOps { previewWithData, previewNoData }; // the second lays a template out and checks it
enum wrnOps { wrnSilent, wrnAloud };

struct CompiledLine {
    LineText text; // empty for a line that isn't shown
    FieldMarkers asks;
};

// The template language: turns one line after the other into text for the page. Commands (#IF, #LOOP, #INC …)
// stand alone at the beginning of a line, so a rendering only has to keep what they have said.
class LineCompiler {
public:
    struct Names {
        QString templateName, document; // for messages
    };
    // Unknown tag, loop, unclosed tag, condition: users may switch them off for the rest of a rendering.
    static constexpr int warnings[] = {7, 8, 9, 10};

    LineCompiler(previewOps mode, wrnOps WarningMode, const TemplateTags &tags, Names names);

    // Commands at a wrong place throw.
    CompiledLine CompileLine(const QString &source);

    bool isCollecting() const { return FCompileLoopOn; } // lines of a loop come back as they are
    bool isIfOpen() const { return !IfStack.empty(); }

    // One pass of a collected loop. Without a further record the pass never was: conditions and counters are
    // again as before it.
    enum class Pass { shown, noRecord, noLoopTag };
    Pass compilePass(const QStringList &lines, std::vector<CompiledLine> &shown);
    void endLoop();

    bool compileOK = true; // no unknown tag so far

private:
    void substitute(CompiledLine &line);
    void replaceTags(LineText &line, const TagTable &tags);
    void replaceTag(LineText &line, const TTag &tag);
    TagText withSystemTags(TagText value) const;
    void replaceSystemTags(LineText &line) const;
    void replaceFilledTags(LineText &line) const;
    void replacePictures(LineText &line) const;

    bool startsWithCommand(const LineText &line, QStringView command) const;
    bool runCounterCommand(const LineText &line);
    void AddToCounter(const QString &name, const QString &amount);
    bool runConditionCommand(const LineText &line);
    bool EvaluateCondition(const LineText &line, const QString &condition);
    QString GetTagValue(const QString &name);
    bool runLoopCommand(const LineText &line);
    void beginLoop(const LineText &line);
    bool isShown() const;

    void CheckLineTags(const QString &text);
    void CheckTag(const QString &word);
    void warn(int number, const QString &complaint);
    [[noreturn]] void fail(const QString &complaint) const;
    QString place() const;

    const previewOps mode;
    const wrnOps WarningMode;
    const TemplateTags tags;
    const Names names;

    struct Counter {
        QString Name, Value;
    };
    std::vector<Counter> TempValues;
    std::vector<bool> IfStack;

    bool FCompileLoopOn = false;
    int compileLoopCounter = 0; // the pass, from 1
    bool compileLoopStop = false, compileLoopFoundTag = false;
    QString loopPrefix;
};
