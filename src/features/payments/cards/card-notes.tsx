import style from './card-form.module.css'

/** Stands below every form with a country. */
export const AcceptedCountriesNote = () => (
  <p className={style.note}>Vixo accepts credit or debit cards only from the countries listed in the Country menu</p>
)
