import lifeQuestions from '#assets/pictures/topics/life-questions.svg?no-inline'
import love from '#assets/pictures/topics/love.svg?no-inline'
import moreTopics from '#assets/pictures/topics/more-topics.svg?no-inline'
import mediums from '#assets/pictures/topics/psychic-mediums.svg?no-inline'
import readings from '#assets/pictures/topics/psychic-readings.svg?no-inline'
import spiritual from '#assets/pictures/topics/spiritual-readings.svg?no-inline'
import tarot from '#assets/pictures/topics/tarot.svg?no-inline'

/** The pictures of the main topics, by the topics' identifiers. */
export const topicPictures: Readonly<Record<number, string>> = {
  0: moreTopics,
  195: readings,
  200: spiritual,
  588: tarot,
  635: love,
  636: lifeQuestions,
  754: mediums,
}
