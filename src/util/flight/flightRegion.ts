const DOMESTIC = ['CN', 'HK', 'MO', 'TW']

/** By a country's two letters. Flights between such places are booked with an identity card. */
export const isDomestic = (countryCode: string | undefined): boolean => DOMESTIC.includes(countryCode ?? '')
