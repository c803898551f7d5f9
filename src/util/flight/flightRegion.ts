const DOMESTIC = ['CN', 'HK', 'MO', 'TW']

/** By a country's two letters. */
export const isDomestic = (countryCode: string | undefined): boolean => DOMESTIC.includes(countryCode ?? '')
