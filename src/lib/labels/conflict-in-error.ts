import { errorKind } from './error-kind';

export interface Conflict {
  type: 'labor-requirement' | 'equipment-requirement' | 'time-sheet';
  ids: string[];
}

const JSON_IN_SENTENCE = /(\[?\{[^.+]*\}\]?)./s;

function fieldsOf(json: string | undefined): Record<string, unknown> | undefined {
  try {
    const [first]: unknown[] = [JSON.parse(json ?? '')].flat();
    return typeof first === 'object' && first !== null ? { ...first } : undefined;
  } catch {
    return undefined;
  }
}

/** Finds the JSON that the server adds to the text of a conflict. */
function dataIn(error: { title?: string; detail: string }) {
  const kind = errorKind(error);
  if (kind === 'default' || kind === 'forbidden') return undefined;

  const [, text, json = text] =
    (kind === 'requirement' ? JSON_IN_SENTENCE : /(\|(.*))/s).exec(error.detail) ?? [];
  const fields = fieldsOf(json);

  return text && fields ? { kind, text, fields } : undefined;
}

/** Returns the records that prevent a change, as the server's error lists them. */
export function conflictInError(error: { title?: string; detail: string }): Conflict | undefined {
  const data = dataIn(error);
  if (!data) return undefined;

  const { kind, fields } = data;
  const named = {
    requirement: fields.crew_requirement_ids,
    'resource-unavailable': Object.values(fields),
    'time-sheet': fields.overlapping_ids,
  }[kind];
  const ids = [named]
    .flat(2)
    .map(String)
    .filter((id) => /^\d+$/.test(id));
  if (ids.length === 0) return undefined;
  if (kind === 'time-sheet') return { type: 'time-sheet', ids };

  const [crewType] = error.detail.split('-');
  return crewType === 'labor' || crewType === 'equipment'
    ? { type: `${crewType}-requirement`, ids }
    : undefined;
}

/** Returns the text of a conflict without its JSON. Other texts, and JSON that cannot be read, stay unchanged. */
export function withoutConflictData(detail: string): string {
  const text = dataIn({ detail })?.text;

  return text ? detail.replace(text, '').replace(/[\s:|]+(\.?)$/, '$1') : detail;
}
