#pragma once

#include "documents/engine/line_compiler.h"
#include "documents/engine/template_config.h"

#include <functional>
#include <memory>

// One pass over the lines of a template: pages of finished text come out.
class Rendering {
public:
    using WritePage = std::function<void(int page, const QStringList &lines)>;
    Rendering(previewOps mode, LineCompiler &compiler, WritePage write);
    Rendering(const Rendering &) = delete;
    ~Rendering(); // a record loop that an error has left open gives its table back

    void render(const QStringList &Lines);

    int pages() const { return page; }
    int pageBreaksInLoops() const { return loopBreaks; }

private:
    void breakPage();
    void expandLoop();
    void place(const CompiledLine &line);
    QString finished(LineText line, const FieldMarkers &asks);
    void followConditions(const LineText &line, const FieldMarkers &asks);
    bool isShown() const;
    qsizetype followRecords(qsizetype line, const FieldMarkers &asks); // gives the line to go on with

    const previewOps mode;
    LineCompiler &compiler;
    const WritePage write;

    QStringList lines; // of the page
    int page = 1, loopBreaks = 0;
    QStringList loopLines;

    // Conditions in SQL, {^IF}.
    struct SqlCondition {
        QString condition;
        bool holds = true;
    };
    static constexpr int levels = 10;
    SqlCondition conditions[levels];
    int level = 0;

    struct RecordLoop;
    std::unique_ptr<RecordLoop> records;
};
