#pragma once

#include "documents/engine/template_config.h"

#include <span>

struct PageMargins {
    quint32 left = 15, top = 10, right = 15, bottom = 10; // millimetres
};

struct PageLayout {
    QStringView font = u"Times New Roman";
    int fontSize = 12;
    PageMargins margins = {};
    PageOrientation orientation = portraitPage;
    bool headerFooter = true;
    quint32 other = 0;
};

// What each built-in document is called and how its page is set up.
struct DocumentForm {
    int number;
    QStringView name, suffix;
    QStringView title = {}; // none: the name
    PageLayout layout = {};
    bool tagsAsDeclared = false; // else they are replaced in the order of their names
};

std::span<const DocumentForm> documentForms();
TRMLCfg pageSettings(const PageLayout &layout);
