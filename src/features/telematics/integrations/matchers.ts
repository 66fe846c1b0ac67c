import type { RecordOf } from '@core/store/record-types';
import { formatKey } from '@lib/labels/key-labels';
import { joinPresent } from '@lib/text/join';
import type { OwnKind } from './own-resources';

export type MappingType =
  | 'digital-fleet-truck'
  | 'geotab-vehicle'
  | 'gps-insight-vehicle'
  | 'keep-truckin-user'
  | 'keep-truckin-vehicle'
  | 'verizon-reveal-vehicle';

export type Mapping = RecordOf<MappingType>;

/** Describes how one provider's records are matched with the branch's own resources. */
export interface Matcher<Type extends MappingType = MappingType> {
  title: string;
  /** The kinds of resource that can match a record of this provider. */
  kinds: readonly OwnKind[];
  nameOf(mapping: RecordOf<Type>): string;
  /** Returns more words that help the user to recognise the record. */
  aboutOf(mapping: RecordOf<Type>): readonly unknown[];
  /** Returns the provider's own status of the record, which says whether it is in use. */
  activeFlagOf?(mapping: RecordOf<Type>): string | null | undefined;
}

const TRUCKERS_VEHICLES = ['trailer', 'tractor'] as const;

export const MATCHERS: { [Type in MappingType]: Matcher<Type> } = {
  'digital-fleet-truck': {
    title: 'Digital Fleet',
    kinds: TRUCKERS_VEHICLES,
    nameOf: ({ truckNumber, truckId }) => truckNumber || truckId || '',
    aboutOf: () => [],
    activeFlagOf: ({ isActive }) => isActive,
  },
  'geotab-vehicle': {
    title: 'Geotab',
    kinds: TRUCKERS_VEHICLES,
    nameOf: ({ vehicleNumber, vehicleId }) => vehicleNumber || vehicleId || '',
    aboutOf: () => [],
  },
  'gps-insight-vehicle': {
    title: 'GPS Insight',
    kinds: TRUCKERS_VEHICLES,
    nameOf: ({ vehicleNumber, vehicleId }) => vehicleNumber || vehicleId || '',
    aboutOf: () => [],
    activeFlagOf: ({ isActive }) => isActive,
  },
  'keep-truckin-user': {
    title: 'Keep Truckin Users',
    kinds: ['user'],
    nameOf: ({ firstName, lastName }) => joinPresent([firstName, lastName], ' '),
    aboutOf: ({ role, mobileNumber, emailAddress, carrierName }) => [
      formatKey(role),
      mobileNumber,
      emailAddress,
      carrierName,
    ],
    activeFlagOf: ({ active }) => active,
  },
  'keep-truckin-vehicle': {
    title: 'Keep Truckin Vehicles',
    kinds: TRUCKERS_VEHICLES,
    nameOf: ({ vehicleNumber }) => vehicleNumber || '',
    aboutOf: ({ licensePlateNumber, licensePlateState }) => [
      joinPresent([licensePlateState, licensePlateNumber], ' '),
    ],
    activeFlagOf: ({ active }) => active,
  },
  'verizon-reveal-vehicle': {
    title: 'Verizon Reveal',
    kinds: [...TRUCKERS_VEHICLES, 'equipment'],
    nameOf: ({ vehicleNumber, equipmentNumber, vehicleId }) =>
      vehicleNumber || equipmentNumber || vehicleId || '',
    aboutOf: () => [],
    activeFlagOf: ({ isActive }) => isActive,
  },
};
