import { isRecord } from './record.ts'

/** Nothing for a text that is no JSON. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** Some lists travel as JSON text. Nothing for a text that is no list. */
export function readList(json: string): unknown[] | null {
  const list = parseJson(json)
  return Array.isArray(list) ? list : null
}

/** The same for a list of texts, such as addresses. */
export function readTextList(json: string): string[] | null {
  const list = readList(json)
  return list?.every((item) => typeof item === 'string') ? list : null
}

/** The same for a record. */
export function readRecord(json: string): Record<string, unknown> | null {
  const record = parseJson(json)
  return isRecord(record) ? record : null
}
