/*
 * Holds the Spanish texts from which listings are put together, as plain data without any logic.
 * One object has what belongs to the field itself: titles, pitches, approaches, questions and
 * reviews. The other has the general phrases that complete them: an ending for a pitch, an ending
 * for an approach, and the two halves of a background. They follow the same two interfaces as
 * other content, so a missing list fails to compile. `{name}` in a text stays open until
 * `withName` fills it in.
 */
import type { Manner, Prose } from './prose.ts'

/**
 * Each title stands for one advisor, so the eight under topic 867 make eight advisors, and another
 * title makes a ninth. These texts use no placeholder but `{name}`: `withName` replaces `{she}`
 * and `{her}` with English pronouns, which would end up in the middle of a Spanish sentence. The
 * review with four stars starts with them because that is how lukewarm ones are marked.
 */
export const spanish: Prose = {
  titles: {
    867: [
      'Respuestas claras, con cariño y sin rodeos',
      'Amor, trabajo y familia: hablemos con calma',
      'Tarot en español para decisiones importantes',
      'Te escucho primero. Después te digo lo que veo',
      'Lejos de casa, cerca de los tuyos',
      'Lo que tu abuela te habría dicho',
      'Una lectura tranquila al final del día',
      'Cuando el corazón dice una cosa y la cabeza otra',
    ],
  },
  pitches: [
    'Dime tu nombre y lo que te preocupa. Te cuento lo que percibo, con respeto y sin asustarte, y terminamos con un paso concreto.',
    'No prometo milagros. Prometo escucharte bien, hablar claro y darte una mirada nueva sobre lo que estás viviendo.',
    'Muchas personas me llaman porque necesitan hablar en su idioma. Aquí puedes hacerlo, sin prisa y sin juicio.',
    'Miramos juntos qué siente cada uno, qué falta por decir y cuál es el mejor momento para hacerlo.',
  ],
  approaches: [
    'Empiezo con un minuto de silencio. Luego te digo lo primero que veo y tú me dices si tiene sentido. A partir de ahí vamos pregunta por pregunta.',
    'Uso las cartas como una ventana. Te explico cada una con palabras sencillas, y al final hacemos un resumen para que te lo lleves.',
    'Trabajo con el nombre y la fecha de nacimiento. Primero el presente, después lo que viene, y siempre lo que está en tus manos.',
  ],
  questions: [
    {
      question: '¿Tengo que contarte todo?',
      answer: 'No. Con tu nombre y una pregunta es suficiente.',
    },
    { question: '¿También lees en inglés?', answer: 'Sí, aunque en español llego más lejos.' },
  ],
  reviews: [
    'Qué alivio poder hablar en mi idioma. Muy acertado todo.',
    'Me dijo que mi hijo llamaría el domingo. Llamó el sábado :)',
    'Una persona muy cálida, con los pies en la tierra.',
    'Me explicó cada carta con paciencia. Volveré seguro.',
    'No me dijo lo que quería oír, me dijo la verdad.',
    'Mi mamá también quiere hablar con {name} ahora.',
    'Breve y claro. Gracias.',
    'Acertó con lo del trabajo nuevo, firmé ayer.',
    'Me tranquilizó mucho en una semana muy difícil.',
    '★★★★ Bien, aunque se cortó un momento la llamada.',
    'Cinco estrellas y un abrazo grande.',
    'Sentí que me conocía de toda la vida.',
    'Very good even with my mixed Spanish and English!',
    'Todavía pienso en lo que me dijo sobre mi hermana.',
  ],
}

/**
 * A past and a present are written to be read one after the other: three pasts and two presents
 * give six backgrounds, and `beginning` in place of the present gives three more for newcomers.
 * `reviews` is empty, since the fourteen short ones in `spanish` already speak for this language;
 * whoever draws from it has to expect an empty list.
 */
export const spanishManner: Manner = {
  closings: ['Sin prisa, sin juicio.', 'Bienvenida, bienvenido.', 'Puedes preguntar lo que quieras.'],
  habits: ['Si algo no lo veo claro, te lo digo.', 'Al terminar te repito lo más importante en dos o tres frases.'],
  pasts: [
    'Crecí en una casa llena de mujeres que sabían escuchar. Fui maestra de primaria durante quince años antes de dedicarme a las lecturas.',
    'Vengo de un pueblo pequeño donde todo el mundo pasaba por la cocina de mi madre a pedir consejo. Allí aprendí casi todo lo que sé.',
    'Trabajé muchos años en un hospital, de noche. La gente habla de otra manera a las tres de la mañana, y yo aprendí a escuchar.',
  ],
  presents: [
    'Hoy vivo cerca del mar con mi familia y leo por las tardes.',
    'Ahora atiendo desde casa, con un café y la ventana abierta.',
  ],
  beginning: 'Acabo de llegar a Vixo y tengo tiempo para ti.',
  reviews: [],
  longReviews: [
    'Llamé casi llorando porque mi pareja se había ido a trabajar a otro país y no sabía si lo nuestro iba a seguir. {name} me escuchó sin interrumpir, me describió a mi pareja como si la conociera y me dio una idea muy sencilla: escribirle una carta de verdad, en papel. Eso hice. Hablamos todas las noches desde entonces.',
    'Llevo seis meses hablando con {name} una vez al mes. No me dice qué tengo que hacer, me ayuda a verlo. Esta vez fue el tema de vender la casa de mis padres, y salí con tres preguntas claras para mis hermanos en lugar de una pelea.',
  ],
  communicationStyles: ['Cálido', 'Claro y directo', 'Paciente'],
}
