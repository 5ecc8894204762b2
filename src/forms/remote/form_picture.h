#pragma once

#include "foundation/pictures/bitmap.h"

class QImage;

// The picture with so many bits for a pixel: 1, 4, 8, 16 or 24, else 32. Black is 0.
Bitmap toBitmap(const QImage &image, int bitsPerPixel);

// As the hosts of the remote view read it, by MainVar::mainCompress: 1 a compressed bitmap, 2 a bitmap file
// in a compressed container, else a bitmap file.
QByteArray encodedPicture(const Bitmap &bitmap, int compression);
