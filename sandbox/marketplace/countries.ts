import { Hono } from 'hono'

const dialCodes = {
  US: '1',
  CA: '1',
  GB: '44',
  IE: '353',
  AU: '61',
  NZ: '64',
  AS: '1 684',
  PR: '1 787',
  VI: '1 340',
  MX: '52',
  BR: '55',
  DE: '49',
  FR: '33',
  ES: '34',
  IT: '39',
  NL: '31',
  SE: '46',
  ZA: '27',
  IN: '91',
  SG: '65',
  JP: '81',
}

const states: Record<string, string> = {
  US: `AL Alabama, AK Alaska, AZ Arizona, AR Arkansas, CA California, CO Colorado, CT Connecticut, DE Delaware,
    DC District of Columbia, FL Florida, GA Georgia, HI Hawaii, ID Idaho, IL Illinois, IN Indiana, IA Iowa, KS Kansas,
    KY Kentucky, LA Louisiana, ME Maine, MD Maryland, MA Massachusetts, MI Michigan, MN Minnesota, MS Mississippi,
    MO Missouri, MT Montana, NE Nebraska, NV Nevada, NH New Hampshire, NJ New Jersey, NM New Mexico, NY New York,
    NC North Carolina, ND North Dakota, OH Ohio, OK Oklahoma, OR Oregon, PA Pennsylvania, RI Rhode Island,
    SC South Carolina, SD South Dakota, TN Tennessee, TX Texas, UT Utah, VT Vermont, VA Virginia, WA Washington,
    WV West Virginia, WI Wisconsin, WY Wyoming`,
  CA: `AB Alberta, BC British Columbia, MB Manitoba, NB New Brunswick, NL Newfoundland and Labrador, NS Nova Scotia,
    NT Northwest Territories, NU Nunavut, ON Ontario, PE Prince Edward Island, QC Quebec, SK Saskatchewan, YT Yukon`,
  AU: `ACT Australian Capital Territory, NSW New South Wales, NT Northern Territory, QLD Queensland, SA South Australia,
    TAS Tasmania, VIC Victoria, WA Western Australia`,
}

const names = new Intl.DisplayNames('en', { type: 'region' })

/** The countries that the marketplace serves, with what an address form there calls its parts. */
const served = Object.entries(dialCodes).map(([code, dialCode]) => ({
  code,
  name: names.of(code),
  dial_code: dialCode,
  stateLabel: code === 'CA' ? 'Province' : 'State',
  postalCodeLabel: code === 'US' ? 'ZIP Code' : 'Postal Code',
  states:
    states[code]?.split(/,\s+/).map((state) => {
      const [, stateCode, name] = /^(\w+) (.+)$/.exec(state)!
      return { code: stateCode, name }
    }) ?? null,
}))

export const countries = () => new Hono().get('/api/countries', ({ json }) => json(served))
