import { belongsTo, boolean, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { isPresent } from '@lib/values/presence';
import { CrewRequirement } from './crew-requirement';

export class EquipmentRequirement extends record(
  'equipment-requirement',
  {
    /** Where the machine is dropped: the place that somebody has entered, or else the plan's staging place. */
    inboundLatitude: string({ readOnly: true }),
    inboundLongitude: string({ readOnly: true }),
    explicitInboundLatitude: string({ sentWith: 'inbound' }),
    explicitInboundLongitude: string({ sentWith: 'inbound' }),
    /** Where the machine is collected after the work. */
    outboundLatitude: string({ readOnly: true }),
    outboundLongitude: string({ readOnly: true }),
    explicitOutboundLatitude: string({ sentWith: 'outbound' }),
    explicitOutboundLongitude: string({ sentWith: 'outbound' }),

    requiresInboundMovement: boolean,
    requiresOutboundMovement: boolean,
    explicitDoesNotRequireMovement: boolean,

    jobProductionPlan: belongsTo('job-production-plan', { inverse: 'equipmentRequirements' }),
    resource: belongsTo('equipment', { inverse: 'equipmentRequirements', alias: 'equipment' }),
    resourceClassification: belongsTo('equipment-classification', { alias: 'equipmentClassification' }),
    /** The machine's operator. */
    laborRequirement: belongsTo('labor-requirement'),
    laborRequirementLaborer: belongsTo('laborer', { readOnly: true }),
    laborRequirementUser: belongsTo('user', { readOnly: true }),
    inboundMovementRequirement: belongsTo('equipment-movement-requirement', {
      inverse: 'inboundRequirement',
      readOnly: true,
    }),
    outboundMovementRequirement: belongsTo('equipment-movement-requirement', {
      inverse: 'outboundRequirement',
      readOnly: true,
    }),
  },
  { extends: CrewRequirement },
) {
  get crewType() {
    return 'equipment' as const;
  }

  get explicitInboundCoordinates(): string {
    const pair = [this.explicitInboundLatitude, this.explicitInboundLongitude];
    return pair.every(isPresent) ? pair.join(',') : '';
  }
}
