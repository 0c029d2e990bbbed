/*
 * Turns the statements of a texture file into finished textures. The "each" blocks are written out
 * first, then a reader goes through the list to learn its pictures and drawings, along with those
 * of the files it uses, and only then paints. A picture is painted when it is first needed, for
 * itself or for a cut from it. Pictures of used files go into a store that the caller keeps
 * between files, the file's own into one that ends with the reader.
 */
#include "tools/discgen/paint/TextureFile.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <map>
#include <utility>

#include "platform/rw/materials/RwTexture.h"
#include "tools/discgen/paint/Painter.h"
#include "tools/discgen/source/Sources.h"
#include "tools/discgen/source/Strings.h"
#include "tools/discgen/source/Template.h"

namespace discgen {

namespace {

void PutInTexts(std::vector<Statement>& statements, const Sources& sources, size_t language) {
    for (Statement& statement : statements) {
        for (std::string& word : statement.words) {
            if (word.starts_with('@')) word = FindText(sources, "text", word.substr(1), language, statement.place);
        }
        PutInTexts(statement.block, sources, language);
    }
}

std::vector<Statement> WriteOutEach(const Statement& each, const Sources& sources) {
    Words words(each);
    const std::string name = words.Text("a name");
    // Just the bare name stands for the languages; with words after it, "language" is a name like
    // others, and no texts are put in.
    const bool languages = name == "language" && words.IsFinished();
    std::vector<std::string> items(each.words.begin() + 2, each.words.end());
    if (languages) items.assign(std::begin(kLanguages), std::end(kLanguages));
    std::vector<Statement> all;
    for (size_t i = 0; i < items.size(); ++i) {
        // The first three letters in capitals, so English gives ENG; a shorter item stays whole.
        std::string code = items[i].substr(0, 3);
        for (char& letter : code) letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
        if (code == "FRE") code = "FRA";  // as the game says
        std::vector<Statement> filled =
            FillIn(each.block, {{name, items[i]}, {"i", std::to_string(i)}, {"code", code}});
        // The place in the list is also the number of the language. This comes after the filling,
        // so that a key may itself be made with $ words.
        if (languages) PutInTexts(filled, sources, i);
        std::ranges::move(filled, std::back_inserter(all));
    }
    return all;
}

// Each new pixel is the mean of those that it covers.
Canvas CutOut(const Canvas& whole, RwV2d corner, RwV2d step, int width, int height) {
    // The range of old pixels under new pixel i: those touched in part count whole, and there is
    // at least one. With begin 0 and step 1.5, i = 1 takes pixels 1 and 2; with step 0.5 it takes
    // just pixel 0. Needs a begin not below 0, which Cut sees to.
    const auto span = [](float begin, float step, int i, int limit) {
        const int from = std::min(static_cast<int>(begin + step * static_cast<float>(i)), limit - 1);
        return std::pair(
            from, std::clamp(static_cast<int>(std::ceil(begin + step * static_cast<float>(i + 1))), from + 1, limit));
    };
    Canvas part(width, height);
    for (int y = 0; y < height; ++y) {
        const auto [top, bottom] = span(corner.y, step.y, y, whole.GetHeight());
        for (int x = 0; x < width; ++x) {
            const auto [left, right] = span(corner.x, step.x, x, whole.GetWidth());
            const float share = 1 / static_cast<float>((right - left) * (bottom - top));
            RwRGBAReal& mean = part.At(x, y);
            for (int row = top; row < bottom; ++row) {
                for (int column = left; column < right; ++column) {
                    const RwRGBAReal& pixel = whole.At(column, row);
                    mean = {mean.red + pixel.red * share, mean.green + pixel.green * share,
                            mean.blue + pixel.blue * share, mean.alpha + pixel.alpha * share};
                }
            }
        }
    }
    return part;
}

// Holds what is known while one file is read. The maps keep their entries in place as they grow,
// so canvases and pictures handed around by reference stay valid.
class TextureFileReader {
public:
    TextureFileReader(const Sources& sources, const Painter& painter, PaintedPictures& painted)
        : m_sources(sources), m_painter(painter), m_painted(painted) {}

    std::vector<Texture> Read(const std::string& file) {
        std::vector<Texture> textures;
        for (const std::string& name : Learn(file, true)) {
            Picture& picture = m_pictures.at(name);
            // Comes before MakeTexture because Paint is also what reads the words for repeats and
            // stream.
            const Canvas& canvas = Paint(picture);
            textures.push_back(MakeTexture(name, canvas, picture.repeats));
            textures.back().stream = picture.stream;
        }
        return textures;
    }

private:
    struct Picture {
        Statement source;
        // Counts up as pictures are learned, those of a used file at the place of its "use".
        size_t order;
        std::string key;                 // among the painted ones
        bool isOwn;                      // not that of a file that is used
        const Canvas* canvas = nullptr;  // painted when it is needed
        bool repeats = false;
        std::string stream = {};
    };

    // Returns the names of its own pictures.
    std::vector<std::string> Learn(const std::string& file, bool mayUseOthers) {
        std::vector<std::string> names;
        for (Statement& statement : ParseTextureFile(m_sources, file)) {
            // Done before a drawing is stored, so it can draw what stands above it, and a stored
            // one has those in place already.
            PutInDrawings(statement.block, m_drawings);
            const std::string name = Words(statement).Text("a name");
            if (statement.Head() == "drawing") {
                m_drawings.insert_or_assign(name, statement);
            } else if (statement.Head() == "use") {
                if (!mayUseOthers) statement.Fail("a file that is used can use no other");
                Learn(name, false);
            } else if (statement.Head() == "texture" || statement.Head() == "cut") {
                if (name.size() >= kRwTextureNameLength) statement.Fail("the name is longer than 31 characters");
                // Names from used files share this map, so they clash with the file's own too.
                // mayUseOthers is true just for the file being read, and so tells whose picture it
                // is.
                if (!m_pictures.emplace(name, Picture{statement, m_pictures.size(), file + ":" + name, mayUseOthers})
                         .second)
                    statement.Fail("the texture is there twice");
                names.push_back(name);
            } else {
                statement.Fail("a file of textures has nothing but textures");
            }
        }
        return names;
    }

    const Canvas& Paint(Picture& picture) {
        if (picture.canvas) return *picture.canvas;
        PaintedPictures& painted = picture.isOwn ? m_own : m_painted;
        // Finds pictures of used files that were painted for an earlier file. Their repeats and
        // stream stay unread, which doesn't matter, as Read makes textures of the file's own
        // pictures alone.
        if (const auto found = painted.find(picture.key); found != painted.end()) return found->second;
        Words words(picture.source, 2);
        const int width = words.Int(1, 2048), height = words.Int(1, 2048);
        Canvas canvas = picture.source.Head() == "cut" ? Cut(picture, words, width, height) : Canvas(width, height);
        picture.repeats = words.Takes("repeats");
        if (words.Takes("in")) picture.stream = words.Text("a stream");
        words.End();
        m_painter.Run(canvas, picture.source.block);
        picture.canvas = &painted.emplace(picture.key, std::move(canvas)).first->second;
        return *picture.canvas;
    }

    Canvas Cut(const Picture& picture, Words& words, int width, int height) {
        const auto other = m_pictures.find(words.Text("a texture"));
        // The smaller order also makes sure that cuts from cuts come to an end.
        if (other == m_pictures.end() || other->second.order >= picture.order)
            picture.source.Fail("the texture to cut from must stand above");
        const Canvas& whole = Paint(other->second);
        const RwV2d size{static_cast<float>(width), static_cast<float>(height)};
        // The middle by default: 64 out of 100 goes from 18 to 82. If the other is smaller, the
        // check below fails at one end or the other: 63 - 64 halves to 0, but then ends at 64.
        RwV2d from{static_cast<float>((whole.GetWidth() - width) / 2),
                   static_cast<float>((whole.GetHeight() - height) / 2)};
        RwV2d to{from.x + size.x, from.y + size.y};
        if (words.Takes("from")) {
            // Braces read their words from left to right, which the arguments of a call wouldn't
            // promise.
            from = {words.Real(), words.Real()};
            to = {words.Real(from.x + 1, 4096), words.Real(from.y + 1, 4096)};
        }
        if (from.x < 0 || from.y < 0 || to.x > static_cast<float>(whole.GetWidth()) ||
            to.y > static_cast<float>(whole.GetHeight())) {
            picture.source.Fail("the texture to cut from is smaller");
        }
        return CutOut(whole, from, {(to.x - from.x) / size.x, (to.y - from.y) / size.y}, width, height);
    }

    const Sources& m_sources;
    const Painter& m_painter;
    PaintedPictures& m_painted;
    PaintedPictures m_own;
    std::map<std::string, Statement> m_drawings;
    std::map<std::string, Picture> m_pictures;
};

}  // namespace

// What an "each" makes takes its place in the list, so the order that cuts depend on stays that of
// the file.
std::vector<Statement> ParseTextureFile(const Sources& sources, const std::string& file) {
    std::vector<Statement> statements;
    for (Statement& statement : sources.Parse(file)) {
        if (statement.Head() == "each") {
            std::ranges::move(WriteOutEach(statement, sources), std::back_inserter(statements));
        } else {
            statements.push_back(std::move(statement));
        }
    }
    return statements;
}

std::vector<Texture> ReadTextureFile(const Sources& sources, const std::string& file, const Painter& painter,
                                     PaintedPictures& painted) {
    return TextureFileReader(sources, painter, painted).Read(file);
}

}  // namespace discgen
