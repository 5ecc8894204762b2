#pragma once

#include "documents/engine/line_compiler.h"
#include "documents/engine/template_config.h"
#include "documents/tag_categories.h"

#include <memory>

enum presourceOps {
    presourceFromFile,  // a stored template
    presourceFromLines, // the lines that come along
    presourceNone,      // the document's own lines as they are
};

// A document that is printed from a template. One object lives for each from CreateMakiety on.
class TRML {
public:
    TRML(int Ide, const QString &Nazwa, const QString &DestFilePrefix, const TRMLCfg &Cfg,
         const QString &Tytul = {});
    virtual ~TRML() = default;
    TRML(const TRML &) = delete;

    // A document declares its tags once it is whole.
    template <std::derived_from<TRML> Document, typename... Arguments>
    static std::unique_ptr<Document> Create(Arguments &&...arguments) {
        auto document = std::make_unique<Document>(std::forward<Arguments>(arguments)...);
        document->DeclareTags();
        if (document->sortsTags())
            document->Tags.sort();
        return document;
    }

    // --- What each document says of itself ---

    virtual void AddBody() = 0;                     // the body of its standard template, into Lines
    virtual void DeclareTags() {}                   // with AddTag
    virtual bool sortsTags() const { return true; } // else a line's tags are replaced as they were declared
    virtual void SetTagsValues();                   // by the current rows of the data modules

    void AddTag(const QString &Name, const QString &Desc = {}, bool Visible = true);
    // Throws for a tag that isn't declared.
    void SetTagValue(const QString &TagName, const TagText &TagValue, const QString &EmptyString = {});

    // --- Templates ---

    QString stdCreateFile(); // writes the standard template when it is needed, and gives its name
    QString Makieta();       // the active template; one that is gone gives way to the standard one
    QString Opis();          // its description
    QString HeaderFooter();
    QString Collection() const; // the windows that offer the document

    void WriteCfg(const QString &FileName, const TRMLCfg &_Cfg); // into a stored template
    void WriteCfg(QStringList &SourceLines, const TRMLCfg &_Cfg);
    TRMLCfg ReadCfg(); // of the chosen template
    TRMLCfg ReadCfg(const QString &FileName);
    TRMLCfg ReadCfg(const QStringList &SourceLines);

    struct PreviewJob {
        previewOps mode = previewWithData;
        presourceOps source = presourceFromFile;
        QString FileName;
        QStringList SourceLines = {};
        wrnOps WarningMode = wrnSilent;
        QString KoncowkaNazwyPliku = {}, FilePrefix = {}; // of the files; the document's own without them
    };
    // Writes the pages and gives the first one's file.
    QString Preview(const PreviewJob &job, TRMLCfg &_Cfg);

    const int Ide;
    const QString Nazwa, Tytul, DestFilePrefix, stdFileName;
    TRMLCfg stdCfg, Cfg;
    QStringList Lines;
    TagTable Tags;
    ctSet CommonTagsCollection;
    QString ChosenMakieta;
    QString KoncowkaNazwyPliku, CurrentTemplateName; // of the rendering under way
    bool compileOK = true;                           // of the last one without data
    int IlStron = 0;

private:
    void loadTemplate(const QString &name);
    TRMLCfg readSection(const QString &source);

    bool StdCreated = false;
};
