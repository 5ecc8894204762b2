#pragma once

#include "documents/engine/template_config.h"

// The bodies of the standard templates are the files data/templates/<number>.html. A line "@letter_head"
// stands for the lines of data/templates/blocks/letter_head.html, which many documents share.
// Words behind it take the places of %1, %2 there: "@signatures Pracodawca|Pracownik".
QStringList templateBody(int document);
QStringList withBlocks(const QStringList &lines);

// A browser knows nothing of the configuration section: font, size and margins once more, as a style. Each
// page has it, as each becomes a file of its own.
QStringList withPageStyle(const QStringList &body, const TRMLCfg &settings);
