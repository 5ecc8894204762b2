#pragma once

#include <QString>

class TField;

// A stored picture as a file that the page shows, byte for byte, whatever its format. Gives its path; nothing
// without a picture, or when it can't be written. Each picture has a file of its own: a page that is still
// open must not show the next person's.
QString pictureFile(const TField &field);
