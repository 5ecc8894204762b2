#!/usr/bin/env bash
# Installs what building and testing need on a Debian machine; does nothing when all of it is there.
set -euo pipefail

packages=(
  build-essential cmake ninja-build ccache mold pkg-config python3
  qt6-base-dev libsqlite3-dev unixodbc-dev tdsodbc libsqliteodbc
  libcurl4-openssl-dev libldap-dev libsasl2-dev libkrb5-dev libssl-dev ca-certificates zlib1g-dev libjpeg-dev
  libgtest-dev libgmock-dev libbenchmark-dev
)

missing=()
for package in "${packages[@]}"; do
  dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'install ok installed' || missing+=("$package")
done
[ ${#missing[@]} -eq 0 ] && exit 0

echo "Installing: ${missing[*]}"
as_root=()
[ "$(id -u)" -eq 0 ] || as_root=(sudo)
"${as_root[@]}" apt-get update -qq
DEBIAN_FRONTEND=noninteractive "${as_root[@]}" apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
