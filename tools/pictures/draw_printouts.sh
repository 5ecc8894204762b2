#!/bin/sh
# Draws the pictures that printouts show, into src/printouts/pictures: plain drawings of our own. They are kept in the
# repository; run this after changing one. Needs ImageMagick (Debian: imagemagick).
set -e
folder=$(dirname "$0")/../../src/printouts/pictures
mkdir -p "$folder"
cd "$folder"
font=Liberation-Sans-Bold

# The head of an insurance form: its name, and on the first page what it is, in a frame.
head_of_form() { # file, size, name, text
    convert -size "$2" xc:white -fill none -stroke '#333333' -strokewidth 2 \
        -draw "rectangle 1,1 $((${2%x*} - 2)),$((${2#*x} - 2))" -stroke none -fill black -font $font \
        -gravity West -pointsize 28 -annotate +14+0 "$3" -gravity East -pointsize 15 -annotate +14+0 "$4" \
        -quality 92 "$1"
}
head_of_form Z-15a-header.jpg 703x58 Z-15A 'Wniosek o zasiłek opiekuńczy (dziecko)'
head_of_form Z-15a-headerw.jpg 703x58 Z-15A ''
head_of_form Z-15b-header.jpg 703x58 Z-15B 'Wniosek o zasiłek opiekuńczy (członek rodziny)'
head_of_form Z-15b-headerw.jpg 703x58 Z-15B ''
head_of_form RSP-C-header.jpg 703x58 RSP-C 'Wniosek o świadczenie postojowe'
head_of_form RSP-C-headerw.jpg 703x58 RSP-C ''
head_of_form RSP-CK-header.jpg 703x58 RSP-CK 'Wniosek o ponowne świadczenie postojowe'
head_of_form zusrud-header.jpg 710x65 RUD 'Zgłoszenie umowy o dzieło'

# What stands for a day of the schedule: the number of its pattern on a dark square, the letters of an absence on a
# light one.
square() { # file, ground, ink, text
    convert -size 18x16 "xc:$2" -fill "$3" -font $font -pointsize 10 -gravity Center -annotate +0+0 "$4" "$1"
}
for pattern in $(seq 1 99); do
    square "$(printf 'hr00%02d.gif' "$pattern")" '#445566' white "$pattern"
done
absence=2 # the first that is shown; a picture's number is the code less one
for letters in De Ch Cs Cw Rh Rw Op On Ma Uw Uo Un Ud Np Wu Bu Nu Nn Sw -- Cp Uc Cn Us Ur; do
    square "$(printf 'kp00%02d.gif' "$absence")" '#e4e4e4' black "$letters"
    absence=$((absence + 1))
done
square kp0098.gif '#e4e4e4' black -- # outside the employment
