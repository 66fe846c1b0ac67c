import { runInAction } from 'mobx';
import { attributesToSend } from './attributes-to-send';
import type { SentLink } from './link-edits';
import { isSameLink } from './links';
import type { RecordNode } from './record-node';
import type { AttributeField } from './record-schema';
import type { ResourceData } from './resource-data';
import { shareSavedValues } from './share-saved-values';

/** One save, from the moment its values are taken until the server has answered. */
export class PendingSave {
  /** What goes out. Nothing does that was neither received nor set, but for a new record's defaults. */
  readonly attributes = new Map<AttributeField, unknown>();
  readonly links: readonly SentLink[];

  readonly #edited: readonly AttributeField[];
  readonly #changedLinks: readonly SentLink[];
  readonly #record: RecordNode['record'];
  readonly #sentAt: number;

  /** The `forced` fields go out even if they are unchanged. */
  constructor(
    readonly node: RecordNode,
    forced: readonly string[] = [],
  ) {
    for (const field of attributesToSend(node, forced)) {
      const value = node.rawValue(field);
      if (value !== undefined) this.attributes.set(field, value);
    }
    this.#edited = node.schema.attributes.filter(({ name }) => node.edits?.has(name));
    this.#record = node.record;
    this.#sentAt = node.cache.history.advance();

    const links = node.cache.linkEdits.beginSave(node);
    this.#changedLinks = links.filter(
      ({ field, edit }) => edit ?? !isSameLink(node.link(field), node.savedLink(field)),
    );
    this.links = links.filter(
      (link) => !node.id || this.#changedLinks.includes(link) || forced.includes(link.field.name),
    );
  }

  isEdited(field: AttributeField): boolean {
    return this.#edited.includes(field);
  }

  /** What was edited becomes the server's value; then `mergeAnswer` has the last word. The resource's copies follow. */
  succeed(answer: Pick<ResourceData, 'id' | 'attributes'>, mergeAnswer: () => void): void {
    const { node } = this;

    runInAction(() => {
      const isStillHeld = !node.fate && node.record === this.#record;
      if (isStillHeld) {
        if (!node.id) node.cache.identify(node, answer.id);
        for (const field of this.#edited) node.commitEdit(field, this.attributes.get(field));
        for (const link of this.#changedLinks) node.cache.linkEdits.commit(node, link);
      }
      const beforeAnswer = [...node.saved];
      mergeAnswer();

      const isSettled = (field: AttributeField) => this.isEdited(field) || field.name in answer.attributes;
      if (isStillHeld) {
        node.cache.history.noteSaved(node, [
          ...this.#edited,
          ...this.#changedLinks.map(({ field }) => field),
        ]);

        // A request that went out after this save may know better what the server has worked out.
        const changedByServer = node.schema.attributes.filter(
          ({ slot }) => !Object.is(node.saved[slot], beforeAnswer[slot]),
        );
        node.cache.history.noteSaved(node, changedByServer, this.#sentAt);

        shareSavedValues(node, node.schema.attributes.filter(isSettled), this.#edited);
      }
      this.end();
    });
  }

  end(): void {
    const { linkEdits } = this.node.cache;

    runInAction(() => {
      linkEdits.endSave();
      linkEdits.replay();
    });
  }
}
