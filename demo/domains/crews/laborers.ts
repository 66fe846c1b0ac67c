import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { MOBILIZATION_METHODS } from '../equipment/equipment';
import { versioned } from '../plans/versions';

export const crafts = resource('crafts', {
  required: ['name', 'broker'],
  onDelete(craft) {
    if (craft.db.where('craft-classes', { craft }).length > 0)
      throw invalid('Delete its craft classes first.');
  },
});

export const craftClasses = resource('craft-classes', {
  required: ['name', 'craft'],
  filters: { broker: 'craft.broker' },
  onDelete(craftClass) {
    if (craftClass.many('laborers').length > 0) throw invalid('Laborers still hold this craft class.');
  },
});

export const laborClassifications = resource('labor-classifications', {
  required: ['name', 'abbreviation'],
  topMeta: () => ({ 'mobilization-methods': MOBILIZATION_METHODS }),
});

export const laborers = resource('laborers', {
  required: ['user', 'organization', 'labor-classification'],
  dependents: ['business-unit-laborers'],
  filters: { 'business-unit': 'business-unit-laborers.business-unit' },
  computed: {
    'effective-external-laborer-id': (laborer) =>
      laborer.text('external-laborer-id') ||
      laborer.db
        .where('memberships', { user: laborer.one('user'), organization: laborer.one('organization') })[0]
        ?.get('external-employee-id'),
    'business-units': (laborer) => laborer.many('business-unit-laborers.business-unit'),
  },
});

export const resourceUnavailabilities = resource('resource-unavailabilities', {
  required: ['resource', 'start-at', 'end-at'],
  filters: {
    'resource-type': (period, { list }) =>
      list.includes(period.one('resource')?.reference.split('|')[0] ?? ''),
    organization: (period, { names }) => {
      const away = period.one('resource');
      if (!away?.is('users')) return names(away?.one(away.has('trucker') ? 'trucker' : 'organization'));

      return names(
        period.db
          .where('memberships', { user: away })
          .flatMap((membership) => membership.many('organization')),
      );
    },
  },
});

export const unavailabilityVersions = versioned('resource-unavailabilities');
