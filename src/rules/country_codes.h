#pragma once
#include <array>
#include <string_view>

namespace Viza {

/// The flags that players can show, in the order of the selection list. The last one is the game's own.
inline constexpr std::array<std::string_view, 239> kCountryCodes{
    "ad",     "ae", "af", "ag", "ai", "al",     "am",     "ao",     "ar", "as", "at", "au", "aw", "ax",
    "az",     "ba", "bb", "bd", "be", "bf",     "bg",     "bh",     "bi", "bj", "bm", "bn", "bo", "bq-sa",
    "bq-se",  "bq", "br", "bs", "bt", "bw",     "by",     "bz",     "ca", "cc", "cd", "cf", "cg", "ch",
    "ci",     "ck", "cl", "cm", "cn", "co",     "cr",     "cu",     "cv", "cw", "cx", "cy", "cz", "de",
    "dj",     "dk", "dm", "do", "dz", "ec",     "ee",     "eg",     "eh", "er", "es", "et", "fi", "fj",
    "fk",     "fm", "fo", "fr", "ga", "gb-eng", "gb-sct", "gb-wls", "gb", "gd", "ge", "gh", "gi", "gl",
    "gm",     "gn", "gq", "gr", "gs", "gt",     "gw",     "gy",     "hk", "hn", "hr", "ht", "hu", "id",
    "ie",     "il", "im", "in", "io", "iq",     "ir",     "is",     "it", "je", "jm", "jo", "jp", "ke",
    "kg",     "kh", "ki", "km", "kn", "kp",     "kr",     "kw",     "ky", "kz", "la", "lb", "lc", "li",
    "lk",     "lo", "lr", "ls", "lt", "lu",     "lv",     "ly",     "ma", "mc", "md", "me", "mg", "mh",
    "mk",     "ml", "mm", "mn", "mp", "mq",     "mr",     "ms",     "mt", "mu", "mv", "mx", "my", "mz",
    "na",     "nc", "ne", "nf", "ng", "ni",     "nl",     "no",     "np", "nr", "nu", "nz", "om", "pa",
    "pe",     "pf", "pg", "ph", "pk", "pl",     "pn",     "pr",     "ps", "pt", "pw", "py", "qa", "ro",
    "rs",     "ru", "rw", "sa", "sb", "sc",     "sd",     "se",     "sh", "sg", "si", "sk", "sl", "sm",
    "sn",     "so", "sr", "ss", "st", "sv",     "sx",     "sy",     "sz", "tc", "td", "tf", "tg", "th",
    "tj",     "tk", "tl", "tm", "tn", "to",     "tr",     "tt",     "tw", "tz", "ua", "ug", "us", "uy",
    "uz",     "va", "vc", "ve", "vg", "vi",     "vn",     "vu",     "ws", "ye", "yt", "za", "zm", "zw",
    "quorin",
};

}  // namespace Viza
