const WORDS = ['administrative', 'efficiency', 'liability', 'production', 'safety'] as const;

/** How an address or a request names a type of incident. */
type IncidentTypeWord = (typeof WORDS)[number];

export type IncidentType = `${IncidentTypeWord}-incident`;

/** Whether the client has a record for it. `IncidentMetadata` knows which the server offers. */
export function isIncidentType(name: string | null | undefined): name is IncidentType {
  return WORDS.some((word) => name === `${word}-incident`);
}
