#pragma once

#include <QString>

#include <vector>

// What the system settings hold of a document, by its number. Of a document that users added it is all there
// is: each program fills the table DOKUMENTY anew.
struct DocumentSettings {
    QString activeTemplate, name, windows;
};

// One of them: documentSetting(&DocumentSettings::name, 905)
QString documentSetting(QString DocumentSettings::*setting, int document, const QString &standard = {});
void storeDocumentSetting(QString DocumentSettings::*setting, int document, const QString &value);

void storeDocumentSettings(int document, const DocumentSettings &settings);
void removeDocumentSettings(int document);
std::vector<int> documentsWithSettings(); // those that have an active template, in order
