import type { ErrorObject } from '@core/errors/server-error';

/** Throw this to respond with a list of errors. The database returns to its state before the request. */
export class Refusal extends Error {
  override name = 'Refusal';

  constructor(
    readonly status: number,
    readonly errors: readonly ErrorObject[],
  ) {
    super(errors.map((error) => error.detail).join('; '));
  }
}

/** 422: `throw invalid({ 'start-on': 'must not be in the past' })`, or a whole sentence. */
export function invalid(problems: string | Record<string, string>): Refusal {
  if (typeof problems === 'string') return new Refusal(422, [{ detail: problems }]);

  return new Refusal(
    422,
    Object.entries(problems).map(([key, problem]) => ({
      title: problem,
      detail: `${key} - ${problem}`,
      source: { pointer: `/data/attributes/${key}` },
    })),
  );
}

export function badRequest(detail: string, parameter?: string): Refusal {
  return new Refusal(400, [{ detail, ...(parameter && { source: { parameter } }) }]);
}

export function forbidden(detail = 'You are not allowed to do that.'): Refusal {
  return new Refusal(403, [{ detail }]);
}

export function notFound(detail: string): Refusal {
  return new Refusal(404, [{ detail }]);
}
