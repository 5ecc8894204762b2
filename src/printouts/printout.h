#pragma once

#include "foundation/page_encoding.h"
#include "platform/system/date_time.h"
#include "printouts/page_parts.h"

#include <optional>

// What all printouts share. Each reads the modules into a plain record, counts on that record and fills its
// page (page_parts.h), which is then written in one go.

// Where pages lie that the system names itself: "_rsp_c", 77 and page 1 give "_rsp_c00771.htm".
QString temporaryPage(const QString &form, int number, int page);

void writePage(const QString &path, const QString &title, const QString &body,
               const PageEncoding &encoding = utf16Page); // throws

// A page that brings its own frame, or has none.
void writeHtml(const QString &path, const QString &html, const PageEncoding &encoding = utf16Page); // throws

PageValues shades(); // those in force, as {table}, {light}, {normal} and {dark}

enum class TimeKind { ofDay, total };
// "08:05"; a total may have more than 24 hours. Markup, as nothing prints as unbroken "--:--".
QString MyTimeToStr(TimeKind kind, TDateTime Time);

PageValue clockText(const std::optional<TDateTime> &time); // of an entry or exit, which may be at midnight

QString GetPracName();                     // the current employee with his identifier
QString monthHeading(int month, int year); // "marzec 2024"
