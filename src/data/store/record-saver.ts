import { isGone, isOutage, isResponseLost, ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import { PendingSave } from '@core/store/pending-save';
import type { RecordNode } from '@core/store/record-node';
import type { Field, RecordSchema } from '@core/store/record-schema';
import { NODE } from '@core/store/store-record';
import { type Flow, formBehind } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { fromPromise } from '@core/tasks/waits';
import { isEmptyObject, isJsonObject } from '@lib/values/objects';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { runInAction } from 'mobx';
import { destinationOf } from '../codec/destinations';
import { fieldSetName } from '../codec/field-sets';
import type { ConvertedResponse } from '../codec/response-reader';
import { documentOf, writeResource } from '../codec/write-resource';
import { orIfRefused } from '../loading/or-if-refused';
import { Masking } from '../masking/masking';
import { holdsAll } from '../persistence/known-again';
import { NewRecordSender } from '../persistence/new-record-sender';
import type { BaseModel } from '../records/base-model';
import type { OutgoingResource } from '../server/document';
import { includeText, type Query } from '../server/query';
import { asDocument, unreadableResponse } from '../server/read-response';
import { resourcePath, Server } from '../server/server';
import { Holdings } from './holdings';
import { overtakenError, SavedTexts } from './overtaken';
import { RelationshipLoader } from './relationship-loader';

/** If the network is stuck, the user has waited for the first request for a minute already. */
const MAX_LOOK_MS = 10_000;

/** Sends saves and deletes. Those of one record go out one after another. */
export class RecordSaver extends Service {
  readonly #holdings = this.use(Holdings);
  readonly #lastSaves = new Map<BaseModel, Promise<void>>();

  /** `only` names the fields to save. Without it, every edit is saved. */
  async save(record: BaseModel, query?: Query, only?: ReadonlySet<string>): Promise<void> {
    const { isDeleted } = record[NODE];
    const form = formBehind();
    const send = () => (isDeleted ? this.#delete(record) : this.#write(record, query, form, only));
    const end = this.begin(record);

    const saving = this.#lastSaves.get(record)?.then(send, send) ?? send();
    this.#lastSaves.set(record, saving);

    try {
      await saving;
    } finally {
      if (this.#lastSaves.get(record) === saving) this.#lastSaves.delete(record);
      end();
    }
  }

  /** Marks the record as being saved, until the returned function is called. */
  begin(record: BaseModel): () => void {
    const node = record[NODE];
    const stopCounting = this.use(UnsavedWork).add();

    node.savesUnderWay++;
    node.notify('#status');

    return () => {
      stopCounting();

      runInAction(() => {
        node.savesUnderWay--;
        node.dropSettledEdits();
        node.cache.linkEdits.replay();
        node.notify('#status');
      });
    };
  }

  async #write(record: BaseModel, query?: Query, form?: object, only?: ReadonlySet<string>): Promise<void> {
    if (!only) record[NODE].dropUntouchedEdits();
    const contested = record[NODE].contestedFields(only);
    if (contested.length > 0) await spawn(this, () => this.#readAgain(record, contested));
    this.#refuseOvertaken(record[NODE], only);

    const { schema, id, fate } = record[NODE];
    if (fate === 'destroyed') throw new Error(`This ${schema.resource} was discarded and cannot be saved`);

    const save = new PendingSave(record[NODE], form, only);

    try {
      const resource = writeResource(save, this.use(Masking));
      record.beforeSave?.(resource);

      const parameters = this.#holdings.queryFor(schema, query);
      const body = id
        ? await this.#update(schema, resource, parameters)
        : await this.use(NewRecordSender).send(record[NODE], resource, parameters, form);

      await this.use(Masking).prepare();
      const response = this.#read(body, record, id);
      save.succeed(response.resources[0] ?? { id, attributes: {}, relationships: {} }, () =>
        this.#holdings.store(response, save.request),
      );
    } catch (failure) {
      if (id && isOutage(failure)) save.noteUnconfirmed();
      save.end();
      throw failure;
    }
  }

  /**
   * If no response comes, the server may have saved the update all the same. So this reads the record, and succeeds if it has the
   * sent values. Otherwise, the steps after this save would be left out: the user's next try would find nothing to change.
   */
  async #update(schema: RecordSchema, resource: OutgoingResource, query?: Query): Promise<unknown> {
    const path = resourcePath(schema.wireType, resource.id ?? '');
    const request = { method: 'PATCH', path, query, body: documentOf(resource) } as const;
    try {
      return await this.use(Server).send(request);
    } catch (failure) {
      if (!isResponseLost(failure)) throw failure;

      // Some saves have no values. They make the server work something out, such as the totals of a time card. The record cannot
      // show whether such a save has arrived, so it is sent again.
      if (isEmptyObject({ ...resource.attributes, ...resource.relationships }))
        return await this.use(Server).send({ ...request, timeLimitMs: MAX_LOOK_MS });

      // Some servers tell the id of a related record only if the request includes that record.
      const include = [includeText(query ?? {}), ...Object.keys(resource.relationships)]
        .filter(Boolean)
        .join(',');
      const read = {
        path,
        query: this.#holdings.queryFor(schema, { ...query, include }),
        isUrgent: true,
        timeLimitMs: MAX_LOOK_MS,
      };
      const document = await this.use(Server)
        .document(read)
        .catch(() => undefined);
      const [saved] = [document?.data ?? []].flat();
      if (!saved || !holdsAll(saved, resource)) throw failure;
      return document;
    }
  }

  /** Loads the edited fields again, so that the save does not replace a colleague's newer value without a warning. */
  *#readAgain(record: BaseModel, fields: readonly Field[]): Flow {
    const { schema, id } = record[NODE];
    const links = fields.filter(({ kind }) => kind !== 'attribute');
    const query = {
      fields: { [schema.wireType]: fields.map(fieldSetName) },
      include: links.map(({ wireKey }) => wireKey).join(','),
    };
    const path = resourcePath(schema.wireType, id);
    const read = () => this.#holdings.read({ schema, path, query, expects: 'one', isUrgent: true });
    // If the user may not read the record, save without this check.
    const isRead = yield* orIfRefused(fromPromise(read), undefined);

    // The server sends some relationships only from their own address.
    const loader = this.use(RelationshipLoader);
    for (const { name } of isRead ? [] : links) yield* orIfRefused(loader.reload(record, name), undefined);
  }

  #refuseOvertaken(node: RecordNode, only?: ReadonlySet<string>): void {
    const overtaken = node.tellOvertakenEdits(only);
    const errors = overtaken.map((field) => overtakenError(field, this.use(SavedTexts).of(node, field)));
    if (errors.length > 0) throw new ServerError(errors);
  }

  #read(body: unknown, { recordSchema: schema }: BaseModel, id: string): ConvertedResponse {
    // After an update, the server may leave out the resource if it has stored the values unchanged.
    const isBare = body === undefined || (isJsonObject(body) && !body.data && 'meta' in body);
    if (id && isBare) return { resources: [], primaryCount: 0 };

    const document = asDocument(body);
    if (!document.data || Array.isArray(document.data)) throw unreadableResponse();

    // The server may call the record by a subtype's name, but the response is always about this record.
    const destination = destinationOf(schema, this.#holdings.catalog);
    return this.#holdings.convert(document, destination, schema);
  }

  async #delete(record: BaseModel): Promise<void> {
    const { cache } = this.#holdings;
    const { schema, id, fate } = record[NODE];
    if (fate === 'destroyed') return;
    if (!id) return cache.destroy(record[NODE]);

    const request = { method: 'DELETE', path: resourcePath(schema.wireType, id) } as const;
    try {
      await this.use(Server)
        .send(request)
        .catch((failure) => {
          // The server may have deleted the record all the same. The second request then learns that it is gone.
          if (!isResponseLost(failure)) throw failure;
          return this.use(Server).send({ ...request, timeLimitMs: MAX_LOOK_MS });
        });
    } catch (failure) {
      // The record was deleted already, by a colleague or by an earlier try.
      if (!isGone(failure)) {
        record.undelete();
        throw failure;
      }
    }

    const node = cache.reference(schema, id);
    cache.history.noteSaveOf(schema);
    runInAction(() => {
      for (const gone of [node, ...cache.twinsOf(node)]) cache.destroy(gone);
    });
  }
}
