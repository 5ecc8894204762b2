#pragma once

#include <QString>

class TField;

// A stored picture as a file that the page shows, byte for byte, whatever its format. Gives its path; nothing
// without a picture, or when it can't be written.
QString pictureFile(const TField &field, const QString &name);
