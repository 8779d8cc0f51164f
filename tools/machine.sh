# What ./play and ./check share: the machine's packages, and a screen where there is none. Sourced by both.
set -euo pipefail
export DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1
# the window gets Russian letters only in a UTF-8 locale
[ "$(locale charmap 2>/dev/null)" = UTF-8 ] || export LC_ALL=C.UTF-8

screen=0

# need_packages NAME...: installs the Debian packages that are missing; without root it says how.
need_packages() {
  command -v dotnet >/dev/null || stop "The .NET SDK 10 is missing: install it first, so that 'dotnet' runs."
  DOTNET_ROOT=$(dirname "$(readlink -f "$(command -v dotnet)")") # the programs that we build look for it there
  export DOTNET_ROOT
  if ! command -v dpkg-query >/dev/null; then
    echo "This is no Debian: making do with what is installed. Needed are the libraries of: $*" >&2
    return
  fi

  local name missing=()
  for name in "$@"; do
    [ "$(dpkg-query -W -f='${db:Status-Status}' "$name" 2>/dev/null)" = installed ] || missing+=("$name")
  done
  [ ${#missing[@]} -gt 0 ] || return 0

  if [ "$(id -u)" != 0 ]; then
    echo "Some packages are missing. This installs them:" >&2
    echo "sudo sh -c 'apt-get update && apt-get install -y --no-install-recommends ${missing[*]}'" >&2
    exit 1
  fi
  echo "Installing: ${missing[*]}" >&2
  export DEBIAN_FRONTEND=noninteractive
  { apt-get update -qq && apt-get install -yqq --no-install-recommends "${missing[@]}"; } >&2 </dev/null ||
    stop "The packages could not be installed."
}

# Starts a virtual screen of our own and points DISPLAY at it; it ends with the script.
open_virtual_screen() {
  local number
  number=$(mktemp)
  Xvfb -displayfd 3 -screen 0 1920x1080x24 -nolisten tcp 3>"$number" >/dev/null 2>&1 &
  screen=$!
  trap 'kill $screen 2>/dev/null || true' EXIT
  for _ in $(seq 100); do
    [ -s "$number" ] && break
    kill -0 $screen 2>/dev/null || break
    sleep 0.1
  done
  [ -s "$number" ] || stop "The virtual screen did not start."
  DISPLAY=:$(cat "$number")
  export DISPLAY
  unset WAYLAND_DISPLAY
  rm -f "$number"
}

stop() {
  echo "$*" >&2
  exit 1
}

# Everything that the window, its sound and its videos load at run time. libproxy-tools tells the video library which
# films lie behind a proxy; without it, it would look there for the ones of this machine, too.
program_packages=(libgl1 libgl1-mesa-dri libx11-6 libxcursor1 libxext6 libxi6 libxrandr2 libxss1 libxkbcommon0 libvlc5 vlc-plugin-base libproxy-tools xdg-utils libnotify-bin)
