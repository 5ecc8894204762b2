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

    // One value of a template's first lines. Nothing fails for a template or a line that is missing.
    QString GetNazwa(const QString &FileName);
    QString GetOpis(const QString &FileName);
    QString GetWJakichOknach(const QString &FileName);
    bool GetMenuPrint(const QString &FileName); // as this computer's settings have it

private:
    void MakTBeforeOpen();
    QString valueOf(const QString &name, ConfigLine line);
    void changed();
};
