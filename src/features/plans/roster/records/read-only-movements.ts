import { lightCopy } from '@data/records/record';

const FOLDER = 'crew-requirement.read-only';

export class ReadOnlyMovement extends lightCopy(FOLDER, 'equipment-movement-requirement', [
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

export class ReadOnlyMovementLocation extends lightCopy(FOLDER, 'equipment-movement-requirement-location', [
  'name',
]) {}

export class ReadOnlyStopRequirement extends lightCopy(FOLDER, 'equipment-movement-stop-requirement', [
  'stop',
]) {}

export class ReadOnlyMovementStop extends lightCopy(FOLDER, 'equipment-movement-stop', ['trip']) {}

export class ReadOnlyMovementTrip extends lightCopy(FOLDER, 'equipment-movement-trip', [
  'broker',
  'jobProductionPlan',
]) {}
