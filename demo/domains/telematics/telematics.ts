import { resource } from '@demo/engine/resource';

const KINDS = ['trailer', 'tractor', 'equipment', 'user'];

export const telematicsMappings = resource('telematics-mappings', {
  onUpdate(mapping, _context, previous) {
    for (const kind of KINDS.filter((each) => each in previous))
      mapping.set({ [`${kind}-set-at`]: mapping.one(kind) ? mapping.db.calendar.now : null });
  },
});
