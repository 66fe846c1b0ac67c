import { isGone, isOutage, isRefusal, isResponseLost, refusal, ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import { type Link, nodesOf } from '@core/store/links';
import type { RecordNode } from '@core/store/record-node';
import type { RecordSchema } from '@core/store/record-schema';
import { settled } from '@core/tasks/waits';
import { FlashMessages } from '@platform/flash/flash-messages';
import { documentOf } from '../codec/write-resource';
import type { BaseModel } from '../records/base-model';
import type { OutgoingResource, WireReference } from '../server/document';
import type { Query } from '../server/query';
import { resourcePath, Server, type ServerRequest } from '../server/server';
import { Holdings } from '../store/holdings';
import { overtakenError } from '../store/overtaken';
import { RelationshipLoader } from '../store/relationship-loader';
import { changesSince, searchFor } from './known-again';
import { perhapsSaved } from './perhaps-saved';
import { type Creation, Tries } from './tries';

/** How much the user's clock and the server's may differ. */
const CLOCK_TOLERANCE_MS = 10 * 60_000;

/** How long a save without a form searches. If the network is stuck, the user has waited for a minute already. */
const SEARCH_AT_ONCE_MS = 10_000;

const SAVED_TOO = 'Your earlier try was saved after all. If you do not want both, delete one in the list.';

/**
 * Sends new records. If no response comes, the server may have created the record or not. So the next try of the same form, or
 * of the same record object, first searches for it: a new record with the same values, which nobody else has made. Without a
 * form, this searches at once.
 */
export class NewRecordSender extends Service {
  userId: string | null = null;

  readonly #holdings = this.use(Holdings);
  readonly #creationsByNode = new WeakMap<RecordNode, Creation>();
  readonly #ownIds = new Set<string>();
  /** The creates that are still running, with their types. */
  readonly #typesByCreate = new Map<Promise<unknown>, string>();

  async send(node: RecordNode, resource: OutgoingResource, query?: Query, form?: object): Promise<unknown> {
    const type = node.schema.resource;
    const schema = (await this.#holdings.knows(type)) ? this.#holdings.catalog.schema(type) : node.schema;
    const tries = form instanceof Tries ? form : undefined;
    const known = this.#creationsByNode.get(node);
    const creation = tries?.creationOf(resource, known) ?? known ?? { sent: resource };
    this.#creationsByNode.set(node, creation);

    if (creation.find) creation.id = await creation.find(resource);
    creation.find = undefined;
    if (tries && !creation.id && schema.options.oneFor) await this.#findOnlyRecord(node, creation, form);
    const updated = creation.id && (await this.#updateCreated(creation, resource, schema, query));
    if (updated) return updated;

    const { cache } = this.#holdings;
    const idsBefore = cache.knownIds(schema);
    const find = this.#finderOf(resource, schema, idsBefore);
    creation.sent = resource;
    try {
      const path = resourcePath(schema.wireType);
      const create = this.#exchange(creation, { method: 'POST', path, query, body: documentOf(resource) });
      this.#typesByCreate.set(create, schema.wireType);
      return await create.finally(() => this.#typesByCreate.delete(create));
    } catch (failure) {
      if (!isResponseLost(failure) || schema.isInquiry) throw failure;

      creation.find = async (next, timeLimitMs) => {
        try {
          return await find(next, timeLimitMs);
        } catch (refusal) {
          if (!isRefusal(refusal)) throw refusal;
          creation.find = undefined;
          throw perhapsSaved(failure);
        }
      };
      creation.isPerhapsLoaded = () =>
        [...cache.knownIds(schema)].some(
          (id) => !idsBefore.has(id) && !this.#ownIds.has(keyOf({ type: schema.wireType, id })),
        );
      if (tries) throw failure;

      const created = this.userId && (await this.#lookAtOnce(creation, resource, schema, query));
      if (created) return created;
      throw perhapsSaved(failure);
    }
  }

  /**
   * Searches for a record whose create got no response. A button that creates a record at once needs this, because its next press
   * means a new record.
   */
  async #lookAtOnce(
    creation: Creation,
    resource: OutgoingResource,
    schema: RecordSchema,
    query?: Query,
  ): Promise<unknown> {
    try {
      creation.id = await creation.find?.(resource, SEARCH_AT_ONCE_MS);
      if (!creation.id) return undefined;
      creation.find = undefined;
      return await this.#updateCreated(creation, resource, schema, query);
    } catch {
      return undefined;
    }
  }

  /**
   * For a type that its owner can have only once, such as a trip's cost split (`oneFor`). If the form already shows such a
   * record, the save changes it. If a colleague has added one meanwhile, this throws, so that the user can look at it first.
   */
  async #findOnlyRecord(node: RecordNode, creation: Creation, form?: object): Promise<void> {
    const { shown } = this.#holdings.cache;
    const field = node.schema.relationship(node.schema.options.oneFor ?? '');
    const [owner] = nodesOf(node.link(field));
    const place = owner && field.inverseOn(owner.schema);
    if (!owner?.record || !place) return;

    const [known] = nodesOf(shown.of(owner, place, form) as Link);
    if (known)
      return void Object.assign(creation, { id: known.id, sent: { ...creation.sent, attributes: {} } });

    // This may fail if the user may not read the owner's record. Then the save continues.
    await settled(this.use(RelationshipLoader).reload(owner.record as BaseModel, place.name));
    if (!owner.savedLink(place)) return;
    shown.note(form, owner, place, owner.savedLink(place));
    throw new ServerError([overtakenError(place, undefined)]);
  }

  /** Sends the changes since the earlier try. Returns undefined if the record was deleted. */
  async #updateCreated(
    creation: Creation,
    resource: OutgoingResource,
    schema: RecordSchema,
    query?: Query,
  ): Promise<unknown> {
    const { id = '', sent } = creation;
    const changes = changesSince(sent, resource);
    const body = changes && documentOf({ ...changes, id });
    const path = resourcePath(schema.wireType, id);

    try {
      creation.sent = resource;
      return await this.#exchange(creation, { method: body ? 'PATCH' : 'GET', path, query, body });
    } catch (failure) {
      // If no response came, the server may have the changes or not. So the next try sends all values.
      creation.sent = changes && isOutage(failure) ? { ...sent, attributes: {}, relationships: {} } : sent;
      if (isGone(failure)) return undefined;
      throw failure;
    }
  }

  async #exchange(creation: Creation, request: ServerRequest): Promise<unknown> {
    const document = await this.use(Server).document(request);
    const [saved] = [document.data ?? []].flat();
    if (saved) this.#ownIds.add(keyOf(saved));

    Object.assign(creation, { id: saved?.id, isSaved: true });
    return document;
  }

  /** Call this before the create. The returned function searches for the record if no response has come. */
  #finderOf(
    sent: OutgoingResource,
    schema: RecordSchema,
    idsBefore: ReadonlySet<string>,
  ): NonNullable<Creation['find']> {
    const { cache } = this.#holdings;
    const earliest = this.use(Server).now().getTime() - CLOCK_TOLERANCE_MS;
    const isOwn = (link: WireReference) =>
      this.#ownIds.has(keyOf(link)) || (link.type === 'users' && link.id === this.userId);
    const namesOwn = Object.values(sent.relationships).some((link) => [link?.data ?? []].flat().some(isOwn));

    return async (next, timeLimitMs) => {
      // If the user has changed the values after a list showed that record, they want another one.
      const idsByNow = changesSince(sent, next) ? cache.knownIds(schema) : idsBefore;

      // A crew with three laborers is copied in three equal creates. So wait until the server has told the ids of the others.
      const others = [...this.#typesByCreate].filter(([, type]) => type === schema.wireType);
      await Promise.allSettled(others.map(([create]) => create));
      const { data } = await this.use(Server).document({
        ...searchFor(sent, schema),
        isUrgent: true,
        timeLimitMs,
      });
      const alike = [data ?? []].flat().flatMap((row) => {
        const createdAt = row.attributes?.['created-at'];
        const isOlder = typeof createdAt === 'string' && Date.parse(createdAt) < earliest;
        const [maker] = [row.relationships?.['created-by']?.data ?? []].flat();
        const isOther = isOlder || idsBefore.has(row.id) || this.#ownIds.has(keyOf(row));
        if (isOther || (maker && maker.id !== this.userId)) return [];

        // The server may leave out attributes, or fill in empty ones. Accept filled ones only if the response tells who created
        // the record, or if the record names the user, such as the applicant of a new company, or another record that the user has
        // created, such as the time card of a new line.
        const held = { ...row, attributes: { ...sent.attributes, ...row.attributes } };
        const isEqual = !changesSince(held, sent, !!maker || namesOwn);
        // The server may also have rounded a number, or left out a link. But a record with another link is another one.
        const lacking = changesSince(held, sent, true)?.relationships ?? {};
        const hasOtherLink = Object.keys(lacking).some((key) => row.relationships?.[key]?.data !== undefined);
        return hasOtherLink ? [] : { row, isEqual };
      });

      const equal = alike.flatMap(({ row, isEqual }) => (isEqual ? row : []));
      const found = equal.find(({ id }) => !idsByNow.has(id));
      if (found) this.#ownIds.add(keyOf(found));
      else if (equal.length > 0) this.use(FlashMessages).warning(SAVED_TOO);
      // The server may have changed the user's values, or the user has created a similar record
      // elsewhere. Only the user can tell.
      else if (alike.length > 0) throw refusal('There is one like it.');
      return found?.id;
    };
  }
}

function keyOf({ type, id }: WireReference): string {
  return `${type}/${id}`;
}
