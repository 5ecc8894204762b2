#!/bin/sh
# Draws the pictures of forms that come with the library, from the pages beside this script. Needs chromium,
# imagemagick and libjpeg-turbo-progs.
set -e
cd "$(dirname "$0")"
pictures=../../src/documents/pictures
drawing=$(mktemp --suffix=.png)
trap 'rm -f "$drawing"' EXIT

draw() { # page, width, height: twice as large as it is shown, for paper
    chromium --headless --no-sandbox --disable-gpu --hide-scrollbars --force-device-scale-factor=2 \
             --window-size="$2,$3" --screenshot="$drawing" "file://$PWD/$1.html" 2>/dev/null
    convert "$drawing" ppm:- | cjpeg -grayscale -quality 80 -optimize
}

for page in a1pl1n a1pl2n a1pl3n; do
    draw $page 800 1110 > $pictures/$page.jpg
done
for header in zusus-4header zusus-29header; do
    draw $header 710 65 > $pictures/$header.jpg
done
draw nfz 300 40 | djpeg -bmp -grayscale > $pictures/nfz.bmp
