/*
 * Parses a PGM or PPM picture from a string of bytes. `ReadPicture` takes the two format
 * characters, three header numbers and then the values through one `Reader`, whose position only
 * moves forward. The header is text in all four formats; 2 and 3 have text values too, 5 and 6
 * have bytes. Input that doesn't fit throws, so no half-read picture is returned.
 */
#include "picture.h"

#include <stdexcept>

namespace
{
// Keeps a reference to the bytes, so the string must outlive the reader.
class Reader
{
public:
    explicit Reader(const std::string& bytes) : m_bytes(bytes) {}

    char Byte()
    {
        // `Number` relies on this check too: a comment without a line end runs into it and throws.
        if (m_position == m_bytes.size())
            throw std::runtime_error("the picture is cut off");
        return m_bytes[m_position++];
    }

    /// The next number that stands as text. Blanks and comments may come before it, one blank is taken behind it.
    int Number()
    {
        char character = Byte();
        while (IsBlank(character) || character == '#')
        {
            if (character == '#')
                while (Byte() != '\n')
                    ;
            character = Byte();
        }

        int number = 0;
        // At the end of the bytes a line end stands in, so the last number needs no blank behind
        // it. The limit is tested after each digit, so `number` never gets past 655359 and can't
        // overflow.
        for (; character >= '0' && character <= '9'; character = m_position < m_bytes.size() ? Byte() : '\n')
            if ((number = number * 10 + character - '0') > 65535)
                throw std::runtime_error("a number of the picture is too large");
        if (!IsBlank(character))
            throw std::runtime_error("the picture has something else where a number belongs");
        return number;
    }

    size_t BytesLeft() const { return m_bytes.size() - m_position; }

private:
    static bool IsBlank(char character) { return character == ' ' || (character >= '\t' && character <= '\r'); }

    const std::string& m_bytes;
    size_t m_position = 0;
};
} // namespace

Picture ReadPicture(const std::string& bytes)
{
    Reader reader(bytes);
    const char letter = reader.Byte();
    const char format = reader.Byte();
    if (letter != 'P' || std::string("2356").find(format) == std::string::npos)
        throw std::runtime_error("the picture is neither PGM nor PPM");

    Picture picture;
    picture.channels = format == '3' || format == '6' ? 3 : 1;
    picture.width = reader.Number();
    picture.height = reader.Number();
    // The one blank taken behind this number ends the header; in the byte formats the next byte is
    // a value, even if it looks like a blank.
    picture.maximum = reader.Number();

    const size_t count = size_t(picture.width) * picture.height * picture.channels;
    // A value takes at least one byte in each format, so a huge size over little data is refused
    // before memory is taken for it.
    if (count == 0 || picture.maximum == 0 || count > reader.BytesLeft())
        throw std::runtime_error("the picture's size is wrong");

    const bool is_text = format < '5';
    picture.values.resize(count);
    for (std::uint16_t& value : picture.values)
    {
        // Without the cast a byte of 200 would be -56 where char is signed, and would pass the
        // test against the maximum.
        int number = is_text ? reader.Number() : static_cast<unsigned char>(reader.Byte());
        // Two bytes, the high one first: 1 and 44 give 300.
        if (!is_text && picture.maximum > 255)
            number = number << 8 | static_cast<unsigned char>(reader.Byte());
        if (number > picture.maximum)
            throw std::runtime_error("a value of the picture is too large");
        value = static_cast<std::uint16_t>(number);
    }
    return picture;
}
