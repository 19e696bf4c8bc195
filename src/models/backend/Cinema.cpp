/*
 * Ties the keys of the cinema's data to fields, and counts what the main page offers. The tables
 * build on each other: the page holds rows, and each row holds its contents under a title in two
 * languages. Some fields have quite another name than their key, so a key can't be derived from
 * the field.
 */
#include "models/backend/Cinema.h"

#include "models/json/Members.h"

namespace veloria::models {

// A page without a preview counts 0 for it. With 3 contents in the preview and rows of 5 and 4,
// the result is 12. A content that stands in two rows counts twice, and the game modes for new
// visitors don't count.
int VelorCinemaMainPageResponse::CountItems() const {
  std::size_t count = previewScroller ? previewScroller->contents.size() : 0;
  for (const VelorCinemaContentScroller& row : contentsScroller) count += row.contents.size();
  return static_cast<int>(count);
}

const Members VelorCinemaContent::members = MembersOf<VelorCinemaContent>({
    {"id", &VelorCinemaContent::id},
    {"cinema_id", &VelorCinemaContent::cinemaId},
    {"title_en", &VelorCinemaContent::titleEn},
    {"title_fa", &VelorCinemaContent::titleFa},
    {"description_en", &VelorCinemaContent::descriptionEn},
    {"description_fa", &VelorCinemaContent::descriptionFa},
    {"preview_url", &VelorCinemaContent::previewURL},
    {"content_url", &VelorCinemaContent::contentURL},
    {"content_type", &VelorCinemaContent::contentType},
    {"seen_count", &VelorCinemaContent::seenCount},
    {"like_count", &VelorCinemaContent::likeCount},
    {"comment_count", &VelorCinemaContent::commentCount},
    {"create_time", &VelorCinemaContent::createdAt},
});

const Members VelorCinemaContentScroller::members = MembersOf<VelorCinemaContentScroller>({
    {"title_en", &VelorCinemaContentScroller::titleEn},
    {"title_fa", &VelorCinemaContentScroller::titleFa},
    {"contents", &VelorCinemaContentScroller::contents},
});

// Unlike the other tables here, this one has numbers as keys, and they start at 0.
const Members VelorCinemaGameModeData::members = MembersOf<VelorCinemaGameModeData>({
    {"0", &VelorCinemaGameModeData::name},
    {"1", &VelorCinemaGameModeData::playersCount},
});

const Members VelorCinemaMainPageResponse::members = MembersOf<VelorCinemaMainPageResponse>({
    {"preview", &VelorCinemaMainPageResponse::previewScroller},
    {"contents", &VelorCinemaMainPageResponse::contentsScroller},
    {"new_visitors_game_modes", &VelorCinemaMainPageResponse::visitorGameModesData},
});

const Members VelorCinemaContentHistory::members = MembersOf<VelorCinemaContentHistory>({
    {"id", &VelorCinemaContentHistory::id},
});

}  // namespace veloria::models
