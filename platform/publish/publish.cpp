/*
 * Packs a release in memory and writes it into the served folder, with a detached Ed25519
 * signature beside it. PackRelease and PackMoxwellRelease return the archive as bytes, which the
 * publishing methods take, so that the signature covers the very bytes that are written. The
 * Publisher reads its key once, when it is made, and signs with that copy. The text file that
 * announces a release is written last.
 */
#include "publish/publish.h"

#include "base/base64.h"
#include "base/checks.h"
#include "base/read_file.h"
#include "base/replace_file.h"
#include "base/system_util.h"

#include <archive.h>
#include <archive_entry.h>
#include <sodium.h>
#include <wx/dir.h>
#include <wx/filename.h>
#include <wx/zipstrm.h>

#include <memory>

namespace
{
/// `wxMemoryOutputStream` grows by small steps, and copies all that it holds at each.
struct BytesStream : wxOutputStream
{
    size_t OnSysWrite(const void* piece, size_t size) override
    {
        bytes.append(static_cast<const char*>(piece), size);
        return size;
    }

    std::string bytes;
};

const unsigned char* Raw(const std::string& bytes)
{
    return reinterpret_cast<const unsigned char*>(bytes.data());
}

std::string Read(const wxString& path)
{
    std::optional<std::string> bytes = ReadFileBytes(path);
    ASSERT_EXCEPTION(bytes, "can't read " + path);
    return std::move(*bytes);
}

void Write(const wxString& path, const std::string& bytes, int permissions = 0644)
{
    const wxString folder = wxPathOnly(path);
    const bool has_folder = folder.empty() || EnsureDirectoryExists(folder, 0775, wxPATH_MKDIR_FULL);
    ASSERT_EXCEPTION(has_folder && ReplaceFile(path, bytes, permissions), "can't write " + path);
}

std::string MakeSecretKey()
{
    unsigned char public_key[crypto_sign_PUBLICKEYBYTES];
    unsigned char secret_key[crypto_sign_SECRETKEYBYTES];
    crypto_sign_keypair(public_key, secret_key);
    // The secret key of libsodium contains the public one as well, so this file is all that has to
    // be kept.
    return {std::begin(secret_key), std::end(secret_key)};
}

std::string Sign(const std::string& bytes, const std::string& secret_key)
{
    unsigned char signature[crypto_sign_BYTES];
    crypto_sign_detached(signature, nullptr, Raw(bytes), bytes.size(), Raw(secret_key));
    return {std::begin(signature), std::end(signature)};
}
} // namespace

Publisher::Publisher(const wxString& key_file, const wxString& site) : m_site(WithSeparator(site))
{
    // Must come before a key is made. It returns 1 when the library was ready already, so only a
    // negative number is a failure.
    ASSERT_EXCEPTION(sodium_init() >= 0, "no source of random numbers");
    // An existing key stays: signatures by a new one would not fit the public key that players
    // have in their settings.
    if (!wxFileExists(key_file))
        Write(key_file, MakeSecretKey(), 0600);
    m_secret_key = Read(key_file);
    // Sign passes the key as a bare pointer without a length, so a shorter one would be read past
    // its end.
    ASSERT_EXCEPTION(m_secret_key.size() == crypto_sign_SECRETKEYBYTES, key_file + " holds no key");
}

wxString Publisher::GetPublicKey() const
{
    unsigned char public_key[crypto_sign_PUBLICKEYBYTES];
    crypto_sign_ed25519_sk_to_pk(public_key, Raw(m_secret_key));
    return Base64Encode(public_key, sizeof public_key);
}

void Publisher::Publish(const wxString& version, const std::string& archive) const
{
    const wxString path = m_site + "windows/quennet-" + version + "-win32.zip";
    Write(path, archive);
    Write(path + ".sig", Sign(archive, m_secret_key));
    // Comes last, so that whoever reads the new version here finds its archive and signature in
    // place.
    Write(m_site + "latest.txt", version.utf8_string() + "\n");
}

void Publisher::PublishMoxwell(const wxString& revision, const std::string& archive, const wxString& site_address) const
{
    const wxString name = "Moxwell_update.7z";
    Write(m_site + name, archive);
    Write(m_site + name + ".sig", Sign(archive, m_secret_key));
    // One line for those who take betas, one for all others.
    const wxString line =
        revision + " " + site_address + "/" + name + " A new Moxwell is there.\\nDo you want to install it now?\n";
    // The question holds a backslash and an n, not a line break, so each entry stays one line of
    // the file.
    Write(m_site + "Moxwell_update_v3.txt", (line + line).utf8_string());
}

std::string PackRelease(const wxString& program, const wxString& locale_folder)
{
    // Without this a mistyped path would look like a folder without translations, and the release
    // would go out without them.
    ASSERT_EXCEPTION(wxDirExists(locale_folder), "there is no folder " + locale_folder);
    const wxString locale = WithSeparator(locale_folder);
    wxArrayString translations;
    wxDir::GetAllFiles(locale, &translations, "*.mo");

    constexpr int fastest_compression = 1;
    BytesStream archive;
    // Declared after the bytes that it writes to, so that it is destroyed before them.
    wxZipOutputStream zip(archive, fastest_compression);
    const auto add = [&](const wxString& name, const std::string& content)
    { ASSERT_EXCEPTION(zip.PutNextEntry(name) && zip.WriteAll(content.data(), content.size()), "can't pack " + name); };
    add("quennet.exe", Read(program));
    // Keeps the path below the folder: with out/ as the folder, out/de/a.mo is packed as
    // locale/de/a.mo.
    for (const wxString& file : translations)
        add("locale/" + file.Mid(locale.length()), Read(file));
    // Closing writes the directory at the end of the zip, so the bytes are complete only after it.
    ASSERT_EXCEPTION(zip.Close(), "can't pack the release");
    return std::move(archive.bytes);
}

std::string PackMoxwellRelease(const std::vector<wxString>& files)
{
    std::string bytes;
    // Has no captures, so that it can serve as a C callback; the target is the string given to
    // archive_write_open.
    const auto append = [](archive*, void* target, const void* piece, size_t size)
    {
        static_cast<std::string*>(target)->append(static_cast<const char*>(piece), size);
        return static_cast<la_ssize_t>(size);
    };
    // Freeing it may still write when an error leaves the function early, so the bytes must
    // outlive it.
    const std::unique_ptr<archive, decltype(&archive_write_free)> writer(archive_write_new(), archive_write_free);
    archive_write_set_format_7zip(writer.get());
    archive_write_set_options(writer.get(), "compression=deflate,compression-level=1");
    archive_write_open(writer.get(), &bytes, nullptr, append, nullptr);
    for (const wxString& file : files)
    {
        const std::string content = Read(file);
        const std::unique_ptr<archive_entry, decltype(&archive_entry_free)> entry(archive_entry_new(),
                                                                                  archive_entry_free);
        archive_entry_set_pathname(entry.get(), wxFileName(file).GetFullName().utf8_str());
        archive_entry_set_mode(entry.get(), AE_IFREG | (wxFileName::IsFileExecutable(file) ? 0755 : 0644));
        // The size goes into the entry before the header is written, because the data that follows
        // is measured by it.
        archive_entry_set_size(entry.get(), static_cast<la_int64_t>(content.size()));
        ASSERT_EXCEPTION(archive_write_header(writer.get(), entry.get()) == ARCHIVE_OK &&
                             archive_write_data(writer.get(), content.data(), content.size()) >= 0,
                         "can't pack " + file);
    }
    ASSERT_EXCEPTION(archive_write_close(writer.get()) == ARCHIVE_OK, "can't pack the release");
    return bytes;
}
