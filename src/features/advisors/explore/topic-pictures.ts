import lifeQuestions from '#assets/pictures/topics/life-questions.svg'
import love from '#assets/pictures/topics/love.svg'
import moreTopics from '#assets/pictures/topics/more-topics.svg'
import mediums from '#assets/pictures/topics/psychic-mediums.svg'
import readings from '#assets/pictures/topics/psychic-readings.svg'
import spiritual from '#assets/pictures/topics/spiritual-readings.svg'
import tarot from '#assets/pictures/topics/tarot.svg'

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
