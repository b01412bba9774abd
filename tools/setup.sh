# What ./play and ./check begin with, run from the top folder: makes sure of the secret settings, and
# offers `install_packages` and `build`.

stop() {
  echo "$*" >&2
  exit 1
}

[[ $PWD != *[][\;\#\$\<\>\|\"\\]* ]] ||
  stop "Rename this folder, please: nothing can be built where a name has one of [ ] ; # \$ < > | \" \\"
# Its owner could not change what root has built. CI throws the whole folder away.
[ "$(id -u)" != 0 ] || [ -O . ] || [ -n "${CI-}" ] ||
  stop "Start it as yourself, not as root: it asks for a password when it needs one"
# The game looks for its files where we do.
export HOME=${HOME:-$(unset HOME; echo ~)}

# as_root COMMAND: by sudo for whoever may use it, else with root's own password.
as_root() {
  if [ "$(id -u)" = 0 ]; then
    sh -c "$1"
  elif command -v sudo >/dev/null && [[ $(LC_ALL=C sudo -nv 2>&1) != *"may not run sudo"* ]]; then
    sudo sh -c "$1"
  elif [ -t 0 ]; then
    echo "For that, root's password is needed" >&2
    su -l -s /bin/sh -c "$1"
  else
    echo "Without a terminal, nobody can be asked for root's password" >&2
    return 1
  fi
}

# install_packages SECTION: what is missing of packages.txt, up to the end of that section.
install_packages() {
  local wanted missing
  wanted=$(awk -v last="[$1]" '/^\[/ { if (seen) exit; seen = $0 == last; next } !/^#/' packages.txt)
  missing=$(comm -23 <(printf '%s\n' $wanted | sort) \
    <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $wanted 2>/dev/null |
      sed -n 's/^installed //p' | sort -u))
  [ -n "$missing" ] || return 0

  echo "Installing, which can take some minutes:" $missing
  # By itself, apt waits for one of its three locks only, and says nothing.
  as_root '
    await_others() {
      while other=$(lslocks -no COMMAND,PATH | grep -m 1 -E "/var/(lib|cache)/(apt|dpkg)/"); do
        [ "$other" = "$told" ] || echo "Waiting until ${other%% *} is done with the packages" >&2
        told=$other
        sleep 1
      done
    }
    await_others
    apt-get -qq update || echo "Going on with the package sources that answer" >&2
    await_others
    # All is written to a file from here on, so nobody would see a question.
    exec 2>&1 </dev/null
    export DEBIAN_FRONTEND=noninteractive
    install() {
      apt-get -qy -o DPkg::Lock::Timeout=600 -o DPkg::Options::=--force-confold \
        --no-install-recommends --no-remove install "$@"
    }
    # What a full disk or a machine that was switched off left half done
    dpkg --force-confold --configure -a
    install --fix-broken
    install '"${missing//$'\n'/ }" >build/packages.log || {
    # Without a network there is an error for each package, and one tells enough.
    grep -E "^E: | : " build/packages.log | tail -n 6 >&2 || :
    stop "Start again, or do this as root (su - or sudo -i):
apt-get update; apt-get install" $missing
  }
}

# Keys and passwords are settings in a file that only its owner can read; the game and the stand-in
# server read the same one. A value that is there stays: what was stored under it would be lost.
secrets=${TAVROLIN_SECRETS:-${XDG_CONFIG_HOME:-$HOME/.config}/tavrolin/secrets}

ensure_secrets() {
  local file=$secrets
  (
    umask 077
    mkdir -p "$(dirname "$file")"
    exec 9>>"$file.lock"
    flock 9
    added=$(missing_secrets "$file")
    [ -n "$added" ] || exit 0
    { [ ! -e "$file" ] || sed '$a\' "$file"; echo "$added"; } >"$file.new"
    mv "$file.new" "$file"
    echo "New secret settings are in $file"
  )
}

missing_secrets() {
  local -A set=([x]=a-zA-Z0-9 [a]=a-z [A]=A-Z [0]=0-9) pool
  local kind name form value i there=
  [ ! -e "$1" ] || there=$'\n'$(cut -d= -f1 "$1")$'\n'
  while read -r name form; do
    if [[ -z $name || $name == \#* || $there == *$'\n'$name$'\n'* ]]; then continue; fi
    value=
    for ((i = 0; i < ${#form}; i++)); do
      kind=${form:i:1}
      [ -n "${pool[$kind]-}" ] ||
        pool[$kind]=$(head -c 8192 /dev/urandom | LC_ALL=C tr -dc "${set[$kind]}")
      value+=${pool[$kind]:0:1}
      pool[$kind]=${pool[$kind]:1}
    done
    echo "$name=$value"
  done <tools/secret-settings.txt
}

# Content opens only with the secrets that it was packed with: after others came, it is packed anew.
forget_unreadable_content() {
  local sum
  sum=$(sha256sum <"$secrets")
  [ "$sum" != "$(cat build/secrets.sum 2>/dev/null)" ] || return 0
  rm -f build/bin/resources/store/index build/*/bin/resources/store/index
  echo "$sum" >build/secrets.sum
}

# What a build rests on: its own place, and the packages whose headers it has read.
list_basis() {
  pwd -P
  dpkg-query -W -f '${db:Status-Status} ${Package} ${Version}\n' |
    grep -E '^installed (clang|g\+\+|.*-dev )'
}

# build PRESET [TARGET]: see CMakePresets.json.
build() (
  local quiet=() basis jobs
  [ -t 1 ] || quiet=(--quiet)
  local -x NINJA_STATUS="Building $1: %p "
  local -x GLIBC_TUNABLES=glibc.malloc.hugetlb=1  # large pages save a sixth of the time
  exec 8>"build/$1.lock"
  flock -n 8 || { echo "Waiting until another start has built the same" >&2; flock 8; }
  # A package's new headers keep old dates, so ninja would not see them. What came since is no matter.
  basis=$(list_basis)
  [ -f "build/$1/basis" ] && ! grep -qvxF "$basis" "build/$1/basis" || rm -rf "build/$1"
  if [ ! -f "build/$1/build.ninja" ] || [ CMakePresets.json -nt "build/$1/build.ninja" ]; then
    cmake --preset "$1" >"build/$1.log" 2>&1 || { cat "build/$1.log"; return 1; }
  fi
  echo "$basis" >"build/$1/basis"
  # The largest files take 1.2 GB to compile, most a quarter of that.
  jobs=$(awk -v cores="$(nproc)" 'BEGIN { jobs = cores }
    /^MemAvailable/ { jobs = int($2 / 600000) }
    END { print jobs < 1 ? 1 : jobs < cores ? jobs : cores }' /proc/meminfo)
  ninja -C "build/$1" -j "$jobs" "${quiet[@]}" "${@:2}" && return
  df -k --output=avail build | awk '$1 ~ /^[0-9]+$/ && $1 < 500000 {
    print "The disk is nearly full: building takes 3 GB for ./play, and 10 for ./check" }' >&2
  return 1
)

[ -w . ] || stop "You may not write in this folder. Start the game from a clone of your own"
mkdir -p build
[ -z "$(find build -maxdepth 1 ! -writable)" ] ||
  stop "What was built here belongs to somebody else. Delete it as root, please: rm -r ${PWD@Q}/build"
ensure_secrets
forget_unreadable_content
