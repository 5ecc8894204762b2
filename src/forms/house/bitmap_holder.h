#pragma once

#include "forms/house/surface.h"

#include <functional>

class TBitmapHolder;

// By which a control learns that the shared background has changed.
class TLinkChange {
public:
    TLinkChange() = default;
    TLinkChange(const TLinkChange &) = delete;
    ~TLinkChange();

    std::function<void(TBitmapHolder &Sender)> FOnChange;
    const TBitmapHolder *sender() const { return FSender; }

private:
    friend class TBitmapHolder;
    TBitmapHolder *FSender = nullptr; // none while it is not registered
};

// One background picture for several controls.
class TBitmapHolder {
public:
    TBitmapHolder() = default;
    TBitmapHolder(const TBitmapHolder &) = delete;
    ~TBitmapHolder();

    const QPixmap &GetBitmap() const { return FBitmap; }
    void SetBitmap(const QPixmap &Bitmap);
    bool isEmpty() const { return FBitmap.isNull(); }
    void TiledOnH(const Edges &Dest, QPainter &DC) const { DrawTiled(DC, Dest, FBitmap); }

    void RegisterChanges(TLinkChange &Link);
    void UnRegisterChanges(TLinkChange &Link);

private:
    QPixmap FBitmap;
    std::vector<TLinkChange *> FClients;
};
