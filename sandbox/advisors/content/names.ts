/** Where a family comes from decides the face that fits a name. The order is that of the portraits' families. */
export type Origin = 0 | 1 | 2 | 3 | 4

/**
 * One origin's names, split in two lists. `namesByOrigin` is a `Record` over `Origin`, so a new
 * origin added to that type doesn't compile until both of its lists are there.
 */
interface Names {
  /**
   * A name may be a whole phrase, such as `Wren by lamplight`. Portrait files are named after the
   * advisor, so this one is looked for as `wren-by-lamplight.webp`; two advisors with the same
   * name would share one photograph.
   */
  women: string[]
  /**
   * Kept apart from the women because pronouns and faces depend on it: `withName` takes a `man`
   * flag beside the name and can't tell from the name itself.
   */
  men: string[]
}

/**
 * Splits at a comma followed by one space, so `'Kenji, Wei, Jun'` gives three names and spaces
 * within a phrase survive. A comma without its space leaves two names stuck together as one, and a
 * comma and space at the end add an empty name.
 */
const names = (text: string) => text.split(', ')

/** The names advisors work under. Nobody's is taken twice. */
export const namesByOrigin: Record<Origin, Names> = {
  0: {
    women: names(
      'Maren, Odile, Ingrid, Rosalind, Tamsin, Greta, Imogen, Wren by lamplight, Clodagh, Freya, Hester, Linnea, Marguerite, Sunniva, Beatrix, Ottilie, Saoirse, Elowen, Petra, Annika, Cordelia, Hazel, Josephine, Katarina, Leonie, Mathilde, Niamh, Una across the water, Philippa, Romy, Sylvie, Thea, Ursula, Verity, Winifred, Yvonne, Zofia, Agnes, Brigid, Celeste, Dorothea, Edith, Fern, Gwendolyn, Helena, Isolde, Juniper, Kirsten, Lorna, Mirabel, Nell, Opal, Paulina, Ruth, Sigrid, Tess, Vivienne, Willa, Astrid, Bronagh, Clementine, Daphne, Eleanor, Flora, Georgina, Harriet, Iris, Judith, Kerstin, Lotte, Mabel and the cat',
    ),
    men: names(
      'Anselm, Callum, Tobias, Alasdair, Bertrand, Desmond, Emil, Fergus, Gareth, Henrik, Ivo, Jasper, Kasimir, Lachlan, Matthias, Niall, Oskar, Piers, Quentin, Rupert, Stellan, Theo, Ulrich, Viktor, Walter, Ambrose, Benedikt, Cormac, Dieter, Ewan, Felix, Gideon, Hugo, Ivar, Jonas, Leopold, Magnus, Nikolai, Silas, August',
    ),
  },
  1: {
    women: names(
      'Imani, Zuri, Adaeze, Nia, Amara, Folake, Thandiwe, Odessa, Ruby, Ebele, Makeda, Josette, Sade, Wanjiru, Nomvula, Eulalie, Delphine, Zola, Ama, Chidinma, Evangeline, Lorraine, Naledi, Oluchi, Renee, Simone, Tamika, Yetunde, Abena, Bernadette, Corinne, Esther, Gloria in the morning, Precious',
    ),
    men: names(
      'Kwame, Desta, Jelani, Tunde, Marcus, Isaiah, Kofi, Sekou, Thabo, Cedric, Emeka, Lamar, Solomon, Winston, Zeke, Obi, Jermaine, Amos',
    ),
  },
  2: {
    women: names(
      'Mei, Haruka, Jiwoo, Lian, Yuki, Linh, Naoko, Sora, Xiulan, Thuy, Emiko, Hana, Kaori, Ying, Eunji, Michiko, Anong, Rui, Mailee, Suki at sunrise',
    ),
    men: names('Kenji, Wei, Jun, Haruto, Minho, Bao, Takeshi, Liang, Daichi, Hyun, Somchai, Ren'),
  },
  3: {
    women: names(
      'Anjali, Noor by the sea, Leila, Priya, Shirin, Meera, Yasmin, Kavya, Farah, Indira, Samira, Lakshmi, Roxana, Tara, Zaynab, Deepa, Maryam, Nandini, Parisa, Sunita, Amina, Devika, Hala, Rukmini',
    ),
    men: names(
      'Arjun, Idris at dawn, Rohan, Cyrus, Vikram, Farid, Kabir, Omar, Sanjay, Darius, Nikhil, Yusuf, Anand, Ravi',
    ),
  },
  4: {
    women: names(
      'Marisol, Ximena, Graziella, Lucia, Paloma, Consuelo, Rosalba, Ines, Catarina, Esperanza, Fiorella, Itzel, Jacinta, Luz, Milagros, Noemi, Ornella, Pilar, Rocio, Soledad, Teodora, Valentina, Xochitl, Yolanda, Despina, Amparo',
    ),
    men: names(
      'Mateo, Rafael, Thiago, Joaquin, Aurelio, Cristobal, Dario, Emiliano, Gonzalo, Lorenzo, Santiago, Vicente, Nikos, Salvador',
    ),
  },
}

/** Names may be as long as this one, and screens have to cope. */
export const longestName = 'Maximiliana Rosalind of the old lighthouse at the end of the northern coast road'
