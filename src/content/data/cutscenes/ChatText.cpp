// Chats as plain text, the form in which writers work on them.
#include <algorithm>
#include <cctype>

#include "content/data/cutscenes/ChatContent.h"
#include "content/data/map/CharacterDefinitions.h"
#include "engine/EnumNames.h"

namespace mirrowen {

using Lines = std::vector<std::string>;

static std::string trim(std::string_view text) {
  const char* blanks = " \t\r\n";
  const size_t first = text.find_first_not_of(blanks);
  // A text of blanks alone has no first character to keep, and substr would throw on npos.
  if (first == std::string_view::npos) return {};
  return std::string(text.substr(first, text.find_last_not_of(blanks) + 1 - first));
}

// The parts between the separators, without empty ones.
static Lines split(std::string_view text, char separator) {
  Lines parts;
  while (!text.empty()) {
    // Without a further separator find gives npos, which becomes the length, so the rest is the
    // last part. The same limit below keeps remove_prefix inside the text. "a--b" split at '-'
    // gives "a" and "b".
    const size_t end = std::min(text.find(separator), text.size());
    if (end > 0) parts.emplace_back(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return parts;
}

// Puts line breaks only between lines. A `from` at or past the end gives an empty text.
static std::string join(const Lines& lines, size_t from) {
  std::string text;
  for (size_t i = from; i < lines.size(); ++i) text += (i > from ? "\n" : "") + lines[i];
  return text;
}

static std::string inCase(std::string text, int (*change)(int)) {
  // The functions from cctype take no negative values except EOF, and bytes of UTF-8 text can be
  // negative as plain char.
  for (char& c : text) c = char(change(static_cast<unsigned char>(c)));
  return text;
}

// What may stand before a line: (emotion) <bubble style>.
struct Markers {
  std::string emote, bubble;
  size_t emoteEnd = 0;                    // 0 without an emote marker
  size_t bubbleStart = 0, bubbleEnd = 0;  // equal without a bubble marker

  bool hasBubble() const { return bubbleEnd > bubbleStart; }
};

// An emote counts only at the very start of the line, a bubble style only behind it or behind
// blanks. The positions refer to the line as it was passed in: "(happy) <Thought> Hi" gives
// emoteEnd 7, bubbleStart 8 and bubbleEnd 17.
static Markers readMarkers(const std::string& line) {
  Markers markers;
  if (const size_t close = line.find(')'); !line.empty() && line[0] == '(' && close != std::string::npos) {
    markers.emote = line.substr(1, close - 1);
    markers.emoteEnd = close + 1;
  }
  const size_t start = line.find_first_not_of(" \t\r", markers.emoteEnd);
  if (start == std::string::npos || line[start] != '<') return markers;
  if (const size_t close = line.find('>', start); close != std::string::npos) {
    markers.bubble = line.substr(start + 1, close - start - 1);
    markers.bubbleStart = start;
    markers.bubbleEnd = close + 1;
  }
  return markers;
}

// "happy static" as the chat heads and animations spell it: "Happy_Static".
static std::string readEmotion(const std::string& emote) {
  std::string name = emote;
  // One underscore anywhere makes '_' the separator, and then letters after spaces keep their
  // case.
  const char separator = name.find('_') != std::string::npos ? '_' : ' ';
  for (size_t i = 0; i < name.size(); ++i) {
    if (i == 0 || name[i - 1] == separator) name[i] = char(std::toupper(static_cast<unsigned char>(name[i])));
  }
  // These names do not follow the rule of a capital for each word, so they are set by hand after
  // it.
  if (name == "Happy Static") return "Happy_Static";
  if (name == "Pissed Off") return "Pissed off";
  if (name == "Silly Love") return "Silly love";
  return name;
}

// Ignores case; every name other than "thought" gives Default.
static ChatBubbleStyle readBubbleStyle(const std::string& name) {
  const bool isThought = inCase(name, std::tolower) == "thought";
  return isThought ? ChatBubbleStyle::Thought : ChatBubbleStyle::Default;
}

// The lines of a block, each marker on a line of its own.
static Lines readLines(const std::string& rawText) {
  Lines lines;
  for (std::string line : split(rawText, '\n')) {
    const Markers markers = readMarkers(line);
    if (!trim(markers.bubble).empty()) {
      lines.push_back("<" + markers.bubble + ">");
      // The bubble goes first because it stands behind the emote: cutting the emote first would
      // shift bubbleStart and bubbleEnd. So "(happy) <Thought> Hi" becomes "<Thought>", "(happy)"
      // and "Hi", in this order.
      line.erase(markers.bubbleStart, markers.bubbleEnd - markers.bubbleStart);
    }
    if (!trim(markers.emote).empty()) {
      lines.push_back("(" + markers.emote + ")");
      line.erase(0, markers.emoteEnd);
    }
    if (std::string rest = trim(line); !rest.empty()) lines.push_back(std::move(rest));
  }
  return lines;
}

std::string ChatNodeText::GenerateRawText() const {
  const CharacterDefinition* speaker = m_character.value();
  std::string name = speaker ? speaker->id() : "UNKNOWN";
  // Keeps what follows the last hyphen, so "npc-anna" becomes "anna". Without a hyphen npos + 1
  // wraps to 0 and the id stays whole.
  name.erase(0, name.rfind('-') + 1);
  const std::string emotion = m_emotionString.empty() ? "invalid" : inCase(m_emotionString, std::tolower);
  std::string style;
  // The default style is written as no marker at all, and PopulateFromRawText leaves m_bubbleStyle
  // as it is when it finds none.
  if (m_bubbleStyle != ChatBubbleStyle::Default) {
    style = " <" + std::string(enumName<ChatBubbleStyle>(int32_t(m_bubbleStyle))) + ">";
  }
  return inCase(name, std::toupper) + "\n(" + emotion + ")" + style + "\n" + m_text.GetKeyText();
}

// Sets emotion and style on the node, but only returns the spoken text and does not touch
// m_character. Markers count on every line after the first, and the last of each kind wins.
std::string ChatNodeText::PopulateFromRawText(const std::string& rawText) {
  const Lines lines = readLines(rawText);
  Lines text;
  for (size_t i = 1; i < lines.size(); ++i) {  // the first names the speaker
    const Markers markers = readMarkers(lines[i]);
    if (!markers.emote.empty()) m_emotionString = readEmotion(markers.emote);
    if (markers.hasBubble()) m_bubbleStyle = readBubbleStyle(markers.bubble);
    if (markers.emote.empty() && !markers.hasBubble()) text.push_back(lines[i]);
  }
  return join(text, 0);
}

// Takes over the guid alone. The cast is unchecked, here and in the other MapFromNode methods, so
// IsCompatible must hold for the two nodes first.
void ChatNodeText::MapFromNode(const ChatNode& other) {
  m_text.setGuid(static_cast<const ChatNodeText&>(other).m_text.guid());
}

// "Image - Castle" gives "Castle"; without a second part the text is empty.
std::string ChatNodeTemplate::PopulateFromRawText(const std::string& rawText) {
  const Lines parts = split(rawText, '-');
  return parts.size() > 1 ? trim(parts[1]) : "";
}

void ChatNodeTemplate::MapFromNode(const ChatNode& other) {
  m_template = static_cast<const ChatNodeTemplate&>(other).m_template;
}

std::string ChatNodeInput::PopulateFromRawText(const std::string& rawText) {
  const Lines lines = split(rawText, '\n');
  const Lines parts = lines.empty() ? Lines() : split(lines[0], '-');
  // "Input - name" sets the key to "name". A first line that does not split into exactly two parts
  // clears the key.
  m_key = parts.size() == 2 ? trim(parts[1]) : "";
  return join(lines, 1);
}

// The block holds only the key and the text, so the view, the length limits and the text's guid
// have to come from the other node.
void ChatNodeInput::MapFromNode(const ChatNode& other) {
  const auto& input = static_cast<const ChatNodeInput&>(other);
  m_template = input.m_template;
  m_minCharacters = input.m_minCharacters;
  m_maxCharacters = input.m_maxCharacters;
  m_text.setGuid(input.m_text.guid());
}

std::map<std::string, int> ChatNode::GetTextMap(const std::string& text) {
  std::map<std::string, int> counts;
  for (size_t start = 0, end; start < text.size(); start = end) {
    // Moving on by at least one byte ends the loop even on malformed UTF-8. "été" is five bytes
    // but counts as two "é" and one "t".
    end = start + 1;
    while (end < text.size() && (text[end] & 0xC0) == 0x80) ++end;  // the rest of a UTF-8 character
    ++counts[text.substr(start, end - start)];
  }
  return counts;
}

float ChatNode::CalculateTextSimilarity(const std::map<std::string, int>& a,
                                        const std::map<std::string, int>& b,
                                        int target) {
  int shared = 0;
  for (const auto& [character, count] : a) {
    // A character counts as often as both texts have it, wherever it stands. "aab" and "ab" share
    // one "a" and one "b", so a target of 4 gives 0.5.
    if (const auto other = b.find(character); other != b.end()) shared += std::min(count, other->second);
  }
  return target > 0 ? float(shared) / float(target) : 0;
}

}  // namespace mirrowen
