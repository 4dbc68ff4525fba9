/*
 * Seals texts with a key kept in a file and opens them again. The tests cover a wrong key, a
 * shortened text, texts stored unsealed, and key files that are missing or damaged.
 */
#include "base/locale.h"
#include "base/secret_box.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include <fstream>

TEST(SecretBox, OnlyItsOwnKeyOpensIt)
{
    UseProgramLocale();
    const wxString secret = wxString::FromUTF8("pässwörd");
    const wxString sealed = SecretBox("key").Protect(secret);
    EXPECT_EQ(sealed.Find(secret), wxNOT_FOUND);
    // Sealing the same text twice gives different results, so sealed texts cannot be compared to
    // find equal secrets.
    EXPECT_NE(sealed, SecretBox("key").Protect(secret));
    EXPECT_EQ(SecretBox("key").Reveal(sealed), secret);
    EXPECT_EQ(SecretBox("other key").Reveal(sealed), "");
    EXPECT_EQ(SecretBox("key").Reveal(sealed.Left(sealed.length() - 4)), "");

    struct stat status;
    ASSERT_EQ(stat("key", &status), 0);
    // The key file has been made by now, and no one but its owner may read it.
    EXPECT_EQ(status.st_mode & 0777, 0600);
}

TEST(SecretBox, WhatWasStoredInTheClearIsReadable)
{
    // A text that was never sealed comes back as it is, so older settings still work.
    EXPECT_EQ(SecretBox("key").Reveal("Xr3iwEcK8GOQv6kT6hwscZ=="), "Xr3iwEcK8GOQv6kT6hwscZ==");
    EXPECT_EQ(SecretBox("key").Reveal(""), "");
    EXPECT_EQ(SecretBox("key").Protect(""), "");
}

TEST(SecretBox, WithoutAKeyNothingIsStored)
{
    // The key cannot be made in a missing folder; the result is then empty and not the readable
    // secret.
    EXPECT_EQ(SecretBox("no/such/folder/key").Protect("secret"), "");
}

TEST(SecretBox, ADamagedKeyIsReplaced)
{
    for (const char* rest : {"", "half a key"})
    {
        std::ofstream("damaged key") << rest;
        const wxString sealed = SecretBox("damaged key").Protect("secret");
        EXPECT_EQ(SecretBox("damaged key").Reveal(sealed), "secret") << rest;
    }
}
