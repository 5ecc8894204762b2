#pragma once

#include "documents/documents_module.h"
#include "documents/engine/utf16_file.h"
#include "documents/user_document.h"

// Adds a user's document to a fixture, to print any template with the fixture's data.
template <typename Fixture>
class WithLetter : public Fixture {
protected:
    void addLetter() {
        RmlDM->Add(TRML::Create<RMLUserDefined>(900, QStringLiteral("List"), RmlDM->DataCollection));
        letter = RmlDM->document(900);
    }

    // The pages' texts, without what a new template begins and ends with.
    QStringList print(const QStringList &body) {
        QStringList lines;
        letter->WriteCfg(lines, letter->stdCfg);
        TRMLCfg settings;
        const QString first =
            letter->Preview({.source = presourceFromLines, .SourceLines = lines + body}, settings);
        QStringList pages;
        for (int page = 1; page <= letter->IlStron; ++page)
            pages += readUtf16File(
                         QString(first).replace(QStringLiteral("1.htm"), QStringLiteral("%1.htm").arg(page)))
                         .join(u'\n');
        return pages;
    }

    TRML *letter = nullptr;
};
