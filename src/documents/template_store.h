#pragma once

#include "documents/engine/template_config.h"
#include "documents/template_components.h"

// The stored templates. Their texts are large, so each is read and written by its name, past the component.
class TemplateStore : public virtual TemplateComponents {
public:
    TemplateStore();

    // None for a name that isn't stored. Letter case counts.
    std::optional<QStringList> readTemplate(const QString &name);
    // In place, and only when the text differs: other programs print from it meanwhile.
    void writeTemplate(const QString &name, const QStringList &lines);
    void deleteTemplate(const QString &name);
    QStringList templatesOf(int document); // by their descriptions
    QStringList templatesBeginningWith(const QString &start);

    // One value of a template's first lines. Nothing fails for a template or a line that is missing. With
    // FMode the name is that of a file.
    QString GetNazwa(const QString &FileName, bool FMode = false);
    QString GetOpis(const QString &FileName, bool FMode = false);
    QString GetWJakichOknach(const QString &FileName);
    bool GetMenuPrint(const QString &FileName, bool FMode = false); // as this computer's settings have it
    QString GetHeaderFooter(const QString &FileName);
    int GetOtherFlag(const QString &FileName);
    static bool MakietaStandardowa(const QString &FileName) { return isStandardTemplateName(FileName); }

private:
    void MakTBeforeOpen();
    std::optional<QString> valueOf(const QString &name, ConfigLine line, bool isFile = false);
    void changed();
};
