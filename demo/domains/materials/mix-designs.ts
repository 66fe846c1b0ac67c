import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';

function siteIdsOf(design: Row): string[] {
  return [design.get('material-site-ids')].flat().filter(Boolean).map(String);
}

/**
 * Returns the designs that apply, the best first. A design for named sites comes before one for all sites, then a later start before
 * an earlier one.
 */
function applicableDesigns(match: Row): Row[] {
  const asOf = Date.parse(match.text('as-of'));
  const asked = match.many('material-sites').map(({ id }) => id);
  const startOf = (design: Row) => Date.parse(design.text('start-at')) || 0;
  const isForSites = (design: Row) => siteIdsOf(design).length > 0;

  return match
    .many('material-type.material-mix-designs')
    .filter((design) => startOf(design) <= asOf && asOf < (Date.parse(design.text('end-at')) || Infinity))
    .filter(
      (design) =>
        !isForSites(design) || asked.length === 0 || siteIdsOf(design).some((id) => asked.includes(id)),
    )
    .toSorted((a, b) => Number(isForSites(b)) - Number(isForSites(a)) || startOf(b) - startOf(a));
}

export const mixDesigns = resource('material-mix-designs', {
  required: ['material-type'],
  meta: {
    can_delete: () => true,
    material_sites: (design) =>
      siteIdsOf(design).flatMap((id) => {
        const site = design.db.find('material-sites', id);
        return site ? { id: Number(id), name: site.text('name') } : [];
      }),
  },
});

export const mixDesignMatches = resource('material-mix-design-matches', {
  required: ['material-type', 'as-of'],
  onCreate(match) {
    const designs = applicableDesigns(match);

    match.set({
      'material-mix-designs': designs,
      'material-mix-designs-details': designs.map(({ id }, index) => ({
        id: Number(id),
        precedence: designs.length - index,
      })),
    });
  },
});

/** Whether a mix is of a base type for which its supplier asks for designs, and lacks one. */
function lacksRequiredDesign(type: Row | undefined): boolean {
  const required = [type?.one('material-supplier')?.get('base-material-types-requiring-mix-design')].flat();

  return (
    type !== undefined &&
    required.includes(type.text('base-qualified-name')) &&
    type.many('material-mix-designs').length === 0
  );
}

export const typesWithoutDesign = resource('material-types', {
  filters: {
    'missing-required-mix-design': (type, { isTrue }) => lacksRequiredDesign(type) === isTrue,
  },
});

export const ticketsWithoutDesign = resource('material-transactions', {
  filters: {
    'has-material-mix-design': (ticket, { isTrue }) => Boolean(ticket.one('material-mix-design')) === isTrue,
    'missing-required-mix-design': (ticket, { isTrue }) =>
      (!ticket.one('material-mix-design') && lacksRequiredDesign(ticket.one('material-type'))) === isTrue,
  },
});
