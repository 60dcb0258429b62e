# Shared by ./run, ./test and ./bench.
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

install_packages() {
  local wanted installed missing="" package as_root=()
  mapfile -t wanted < <(grep -Ev '^(#|$)' "$root/packages.txt")
  if ! command -v dpkg-query >/dev/null; then
    echo "Not a Debian system: make sure that the equivalents of packages.txt are installed." >&2
    return
  fi
  installed=$(dpkg-query -W -f='${db:Status-Status} ${Package}\n')
  for package in "${wanted[@]}"; do
    grep -qxF "installed ${package// | /$'\n'installed }" <<<"$installed" || missing+="${missing:+, }$package"
  done
  [[ $missing ]] || return 0

  echo "Installing: $missing" >&2
  if ((EUID != 0)); then
    as_root=(sudo)
    if ! command -v sudo >/dev/null || ! sudo -v; then
      echo "Not allowed to install packages. Run this as root, then try again: apt-get satisfy '$missing'" >&2
      exit 1
    fi
  fi
  "${as_root[@]}" apt-get update -qq >&2
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get satisfy -y -qq --no-install-recommends "$missing" >&2
}

# build FLAVOUR TARGET...: FLAVOUR is "release", "checked" or "threads". JOBS limits the compilers that run at once.
build() {
  local flavour=$1 folder="$root/build/$1"
  shift
  install_packages
  if [[ ! -f $folder/build.ninja ]]; then
    echo "Building $* ($flavour) for the first time. That takes some minutes." >&2
    cmake -S "$root" -B "$folder" -G Ninja -DFLAVOUR="$flavour" --log-level=WARNING >&2
  fi
  ninja -C "$folder" -j "${JOBS:-$(nproc)}" $([[ -t 2 ]] || echo --quiet) "$@" >&2
}
