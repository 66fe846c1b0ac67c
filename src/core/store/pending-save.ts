import { runInAction } from 'mobx';
import { attributesToSend } from './attributes-to-send';
import type { SentLink } from './link-edits';
import { isSameLink, nodesOf } from './links';
import type { RecordNode } from './record-node';
import type { AttributeField, Field } from './record-schema';
import type { ResourceData } from './resource-data';
import { shareSavedLinks } from './share-saved-links';
import { shareSavedValues } from './share-saved-values';
import type { SentRequest } from './write-history';

/** A running save. It copies the record's values when it is created. */
export class PendingSave {
  /** The values that this save sends. A field without a value is left out. A new record also sends its defaults. */
  readonly attributes = new Map<AttributeField, unknown>();
  readonly links: readonly SentLink[];
  readonly request: SentRequest;

  readonly #edited = new Map<AttributeField, unknown>();
  readonly #changedLinks: readonly SentLink[];
  readonly #record: RecordNode['record'];

  constructor(
    readonly node: RecordNode,
    readonly form?: object,
    /** The names of the fields to save. Without them, every edit is saved. */
    only?: ReadonlySet<string>,
  ) {
    const isDue = ({ name }: Field) => !only || only.has(name);
    const edited = new Set(
      node.schema.attributes.filter((field) => node.edits?.has(field.name) && isDue(field)),
    );
    for (const field of attributesToSend(node, edited)) {
      const value = edited.has(field) ? node.valueToSend(field, form) : node.saved[field.slot];
      if (value !== undefined) this.attributes.set(field, value);
      if (edited.has(field)) this.#edited.set(field, node.rawValue(field));
    }
    this.#record = node.record;
    this.request = node.cache.history.begin({ isSave: true });

    const links = node.cache.linkEdits.linksToSend(node);
    this.#changedLinks = links.filter(
      ({ field, edit }) => isDue(field) && (edit ?? !isSameLink(node.link(field), node.savedLink(field))),
    );
    this.links = node.id ? this.#changedLinks : links;
    if (this.#changedLinks.length > 0) node.cache.linkEdits.saves.add(this);
  }

  isEdited(field: AttributeField): boolean {
    return this.#edited.has(field);
  }

  /** Makes the sent edits the saved values, then merges the response. The record's light copies get the new values, too. */
  succeed(
    response: Pick<ResourceData, 'id' | 'attributes' | 'relationships'>,
    mergeResponse: () => void,
  ): void {
    const { node, form } = this;
    const { history, linkEdits } = node.cache;
    const edited = [...this.#edited.keys()];
    const written = [...edited, ...this.#changedLinks.map(({ field }) => field)];

    const settledLinks = node.schema.relationships
      .filter((field) => written.includes(field) || field.name in response.relationships)
      .map((field) => {
        const sent = this.#changedLinks.find((link) => link.field === field);
        return { field, before: [sent?.former ?? [], nodesOf(node.savedLink(field))], isEdited: !!sent };
      });

    runInAction(() => {
      const isStillLoaded = !node.fate && node.record === this.#record;
      if (isStillLoaded) {
        if (!node.id) node.cache.identify(node, response.id);
        const isOverwritten = (field: Field) => history.isOverwritten(node, field, this.request);
        for (const [field, value] of this.#edited) {
          const present = isOverwritten(field) ? node.saved[field.slot] : this.attributes.get(field);
          node.commitEdit(field, value, present, form);
        }
        for (const link of this.#changedLinks) linkEdits.commit(node, link, form, isOverwritten(link.field));
        history.forgetOlder(node, written, this.request);
      }
      mergeResponse();
      for (const field of written) node.noteOwn(field, form);

      const settled = node.schema.attributes.filter(
        (field) => this.isEdited(field) || response.attributes[field.name] !== undefined,
      );
      if (isStillLoaded) {
        for (const edit of this.#edited) node.continueEdit(...edit);
        for (const { field } of this.#changedLinks) node.continueEdit(field);
        history.noteSaved(node, written, this.request);
        shareSavedValues(node, settled, edited, this.request);
        shareSavedLinks(node, settledLinks, settled, this.request);
      }
      history.noteSaveOf(node.schema, node);
      this.end();
    });
  }

  /** Call this if no response came. The server may have saved the values or not. */
  noteUnconfirmed(): void {
    const { node, form } = this;
    for (const edit of this.#edited) node.noteUnconfirmed(...edit, form);
    for (const { field, edit } of this.#changedLinks)
      node.noteUnconfirmed(field, field.kind === 'hasMany' ? edit?.nodes : node.link(field), form);
  }

  end(): void {
    const { history, linkEdits } = this.node.cache;
    history.end(this.request);

    runInAction(() => {
      linkEdits.saves.delete(this);
      linkEdits.replay();
    });
  }
}
