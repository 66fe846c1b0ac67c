import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { branchOf } from '../people/members';

export const MOBILIZATION_METHODS = ['itself', 'trailer', 'lowboy'];

const MODELS_BY_MANUFACTURER = {
  Brandvold: ['S70', 'S95'],
  Halvorsen: ['HP-8', 'HP-10'],
  Kerrigan: ['K200'],
  Tamwell: ['DD110', 'DD140'],
};

function methodOf(classification: Row | undefined): string | null {
  return classification
    ? classification.text('mobilization-method') || methodOf(classification.one('parent'))
    : null;
}

export const equipmentClassifications = resource('equipment-classifications', {
  required: ['name', 'abbreviation'],
  computed: { 'calculated-mobilization-method': methodOf },
  topMeta: () => ({ 'mobilization-methods': MOBILIZATION_METHODS }),
});

export const equipments = resource('equipments', {
  required: ['organization', 'equipment-classification'],
  dependents: ['equipment-location-events', 'resource-unavailabilities'],
  meta: {
    last_timesheetable_requirement_start_at_effective: (piece) =>
      piece.db
        .where('equipment-requirements', { resource: piece })
        .map((requirement) => requirement.text('start-at-effective'))
        .filter((startAt) => piece.db.calendar.dayOf(startAt) <= piece.db.calendar.today)
        .toSorted()
        .at(-1) ?? null,
  },
  topMeta: () => ({ 'models-by-manufacturer': MODELS_BY_MANUFACTURER }),
  computed: {
    'calculated-mobilization-method': (piece) =>
      piece.text('mobilization-method') || methodOf(piece.one('equipment-classification')),
    'last-equipment-location-event': (piece) =>
      piece
        .many('equipment-location-events')
        .toSorted((a, b) => Date.parse(b.text('event-at')) - Date.parse(a.text('event-at')))[0],
  },
  filters: {
    broker: (piece, { names }) => names(piece.many('organization').flatMap((owner) => branchOf(owner) ?? [])),
  },
});

export const equipmentSuppliers = resource('equipment-suppliers', {
  required: ['name', 'broker'],
  meta: {
    current_user_can_destroy: (supplier) =>
      supplier.db.where('equipment-rentals', { 'equipment-supplier': supplier }).length === 0,
  },
});

export const stopCompletions = resource('equipment-movement-stop-completions', {
  filters: { equipment: 'stop.stop-requirements.requirement.equipment' },
});

export const movementRequirements = resource('equipment-movement-requirements', {
  computed: {
    customer: (move) =>
      move.one('customer-explicit') ??
      move.one('inbound-requirement.job-production-plan.customer') ??
      move.one('outbound-requirement.job-production-plan.customer'),
  },
});
