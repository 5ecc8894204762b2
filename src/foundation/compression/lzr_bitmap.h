#pragma once

#include "foundation/pictures/bitmap.h"

#include <QString>

// A picture that stores itself as a compressed bitmap file.
class TLZRBitmap : public Bitmap {
public:
    virtual ~TLZRBitmap() = default;

    virtual void LZRLoadFromFile(const QString &fileName);
    virtual qint64 LZRSaveToFile(const QString &fileName) const; // gives the file's size
    virtual void LZRLoadFromStream(const QByteArray &stream);
    virtual qint64 LZRSaveToStream(QByteArray &stream) const; // appends; gives the number of bytes
};
