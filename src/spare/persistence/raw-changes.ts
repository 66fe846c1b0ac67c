import { type ErrorObject, ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import { dasherized, wireTypeOf } from '@core/store/names';
import { type Flow, type Run, unlinked } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { fromPromise } from '@core/tasks/waits';
import type { OutgoingResource, WireResource } from '@data/server/document';
import { resourcePath, Server, type ServerRequest } from '@data/server/server';
import { isObject } from '@lib/values/objects';

interface RawResult {
  ok: boolean;
  errors: readonly ErrorObject[];
  /** The changed record, as the server sent it. */
  data?: WireResource;
}

/**
 * Changes a record that is not loaded, and does not load it. Save a loaded record with `saveValues` or `trySave`: only they update
 * what the screens show, and notice what a colleague has changed.
 */
export class RawChanges extends Service {
  /** `attributes` have their dasherised names. */
  setAttributes(type: string, id: string, attributes: OutgoingResource['attributes']): Run<RawResult> {
    return this.#update(type, id, { attributes });
  }

  /** Points a to-one at another record. Without an id, clears it. */
  setRelationship(
    type: string,
    id: string,
    name: string,
    relatedId: string | null,
    relatedType: string,
  ): Run<RawResult> {
    const data = relatedId ? { type: wireTypeOf(relatedType), id: relatedId } : null;

    return this.#update(type, id, { relationships: { [dasherized(name)]: { data } } });
  }

  /** Returns whether the record was deleted. */
  destroyRecord(type: string, id: string): Run<boolean> {
    return spawn(this, function* () {
      return (yield* this.#send({ method: 'DELETE', path: resourcePath(wireTypeOf(type), id) })).ok;
    });
  }

  #update(type: string, id: string, fields: Partial<OutgoingResource>): Run<RawResult> {
    return spawn(this, function* () {
      const wireType = wireTypeOf(type);
      const body = { data: { type: wireType, id, ...fields } };

      return yield* this.#send({ method: 'PATCH', path: resourcePath(wireType, id), body });
    });
  }

  /** Like a save, this goes on if the caller is cancelled. */
  *#send(request: ServerRequest): Flow<RawResult> {
    try {
      const body = yield* unlinked(() => fromPromise(() => this.use(Server).send(request), this));

      return { ok: true, errors: [], data: isObject(body) ? (body['data'] as WireResource) : undefined };
    } catch (failure) {
      if (failure instanceof ServerError) return { ok: false, errors: failure.errors };
      throw failure;
    }
  }
}
