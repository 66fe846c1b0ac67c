import { lightCopies, lightCopy } from '@data/records/record';

const FOLDER = 'crew-requirement.read-only';

export class ReadOnlyMovement extends lightCopy(FOLDER, 'equipment-movement-requirement', [
  'equipment',
  'origin',
  'destination',
  'originAtMin',
  'destinationAtMax',
  'stopRequirements',
]) {
  get trip(): ReadOnlyMovementTrip | null {
    return this.stopRequirements[0]?.stop?.trip ?? null;
  }
}

export class ReadOnlyMovementTrip extends lightCopy(FOLDER, 'equipment-movement-trip', [
  'broker',
  'jobProductionPlan',
]) {}

export const PlainCopies = lightCopies(FOLDER, {
  'equipment-movement-requirement-location': ['name'],
  'equipment-movement-stop-requirement': ['stop'],
  'equipment-movement-stop': ['trip'],
});
