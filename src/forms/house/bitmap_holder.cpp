/*
 * Shares one background picture and tells the registered links when it changes. Holder and link
 * keep plain pointers to each other, so whichever dies first removes itself from the other.
 */
#include "forms/house/bitmap_holder.h"

#include <algorithm>

TLinkChange::~TLinkChange() {
    // A link can be registered several times; each call removes one entry, and the last clears
    // FSender.
    while (FSender)
        FSender->UnRegisterChanges(*this);
}

TBitmapHolder::~TBitmapHolder() {
    for (TLinkChange *client : FClients)
        client->FSender = nullptr;
}

void TBitmapHolder::SetBitmap(const QPixmap &Bitmap) {
    FBitmap = Bitmap;
    for (TLinkChange *client : std::vector(FClients)) // one may leave while it is told
        if (std::ranges::count(FClients, client) > 0 && client->FOnChange)
            client->FOnChange(*this);
}

void TBitmapHolder::RegisterChanges(TLinkChange &Link) {
    Link.FSender = this;
    FClients.push_back(&Link);
}

void TBitmapHolder::UnRegisterChanges(TLinkChange &Link) {
    const auto found = std::ranges::find(FClients, &Link);
    if (found == FClients.end())
        return;
    FClients.erase(found);
    Link.FSender = std::ranges::count(FClients, &Link) > 0 ? this : nullptr;
}
