/*
 * Checks one document in all writing styles, then the forgiving access to its values, and last the
 * texts that must be refused.
 */
#include <gtest/gtest.h>

#include "engine/Json.h"

namespace engine {

TEST(JsonTest, ReadsWhatItWritesAndForgivesTheRest) {
  const std::string text =
      R"({"name":"Möwe \"x\"","count":9007199254740993,"share":0.1,"on":true,"list":[1,null,{"a":[]}],"none":null})";
  const Json json = Json::parse(text);
  EXPECT_EQ(json.write(), text);
  EXPECT_EQ(Json::parse(json.write(Json::Style::Indented)), json);
  EXPECT_EQ(Json::parse(json.write(Json::Style::Ascii)), json);
  EXPECT_EQ(Json("ö").write(Json::Style::Ascii), "\"\\u00f6\"");

  EXPECT_EQ(json["count"].integer(), 9007199254740993);
  // A fraction is cut to 0; the fallback is for values that aren't numbers.
  EXPECT_EQ(json["share"].integer(7), 0);
  EXPECT_EQ(json["name"].integer(7), 7);
  EXPECT_EQ(json["missing"]["too"].text("x"), "x");
  EXPECT_EQ(json["list"].elements().size(), 3u);
  EXPECT_EQ(Json::parse("1e300").integer(), INT64_MAX);
  EXPECT_EQ(Json::parse(R"({"a":1,"a":2})").write(), R"({"a":2})");

  for (const std::string& wrong :
       {std::string("{"), std::string("{} x"), std::string(), std::string(200'000, '[')}) {
    EXPECT_THROW(Json::parse(wrong), std::runtime_error) << wrong.substr(0, 9);
  }
}

}  // namespace engine
