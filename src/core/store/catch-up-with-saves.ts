import type { RecordNode } from './record-node';
import { shareSavedLinks } from './share-saved-links';
import { shareSavedValues } from './share-saved-values';
import type { LaterWrites } from './write-history';

/**
 * Gives copies that have just been loaded what was saved in other copies of their records since the request went out. The server may
 * have answered that request before it carried out the save.
 */
export function catchUpWithSaves(arrived: ReadonlySet<RecordNode>, later: LaterWrites): void {
  for (const { save, saved, fields } of later.saves) {
    const copies = saved.cache.twinsOf(saved).filter((copy) => arrived.has(copy));
    if (copies.length === 0) continue;

    const edited = fields.filter((field) => typeof field !== 'string');
    const attributes = edited.filter((field) => field.kind === 'attribute');
    const links = edited.filter((field) => field.kind !== 'attribute');
    shareSavedValues(saved, attributes, attributes, save, copies);
    shareSavedLinks(
      saved,
      links.map((field) => ({ field, before: [], isEdited: true })),
      [],
      save,
      copies,
    );
  }
}
