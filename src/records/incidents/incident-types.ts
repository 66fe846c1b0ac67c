const WORDS = ['administrative', 'efficiency', 'liability', 'production', 'safety'] as const;

/** The first word of an incident's type, as addresses and requests use it. */
type IncidentTypeWord = (typeof WORDS)[number];

export type IncidentType = `${IncidentTypeWord}-incident`;

/** Whether the client knows a type of incident. For the types that the server allows, see `IncidentMetadata`. */
export function isIncidentType(name: string | null | undefined): name is IncidentType {
  return WORDS.some((word) => name === `${word}-incident`);
}
