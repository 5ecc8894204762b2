#pragma once

#include "documents/engine/template_config.h"

// The bodies of the standard templates are the pages data/templates/<number>.html (foundation/page_lines.h).
QStringList templateBody(int document);
QStringList withBlocks(const QStringList &lines);

// A browser knows nothing of the configuration section: font, size and margins once more, as a style. Each
// page has it, as each becomes a file of its own.
QStringList withPageStyle(const QStringList &body, const TRMLCfg &settings);
