import type { Faker } from '@faker-js/faker';
import { underscore } from '@lib/text/casing';
import { closestName } from '@lib/text/edit-distance';
import FALLBACK_LOGO from '@platform/page/fallback-logo.svg?raw';
import { BASE_MATERIAL_NAMES, COST_CLASSIFICATION_NAMES, REVENUE_ITEM_NAMES } from './typical-names';

type Generate = (faker: Faker, real: string) => string;

const closest = (real: string, names: readonly string[]) => closestName(real, names) ?? '';

export const FAKE_KINDS = {
  'email-address': (faker) => faker.internet.email(),
  'mobile-number': (faker) => faker.string.numeric(10),
  'mobile-number-formatted': (faker) => faker.helpers.replaceSymbols('(###) ###-####'),
  'company-name': (faker) => faker.company.name(),
  'job-name': (faker) =>
    `${faker.helpers.fake('{{location.city_prefix}}')} ${faker.location.city()} ${faker.location.countryCode()}`,
  name: (faker) => `${faker.person.firstName()} ${faker.person.lastName()}`,
  'material-type': (faker, real) => {
    const parts = real.split(':').map((part) => closest(part, BASE_MATERIAL_NAMES));
    return `${parts.join(':')}:OVAN${faker.number.int({ min: 20, max: 70 })}`;
  },
  'base-material-name': (_faker, real) => closest(real, BASE_MATERIAL_NAMES),
  address: (faker) => faker.location.streetAddress(),
  classification: (faker) => faker.finance.accountName(),
  'cost-code': (faker) => faker.finance.bic(),
  'external-id': (faker) => faker.database.mongodbObjectId().slice(0, 11),
  description: (faker) => faker.company.catchPhrase(),
  'project-cost-classification-name': (_faker, real) => closest(real, COST_CLASSIFICATION_NAMES),
  'project-revenue-item-name': (_faker, real) => closest(real, REVENUE_ITEM_NAMES),
  logo: () => FALLBACK_LOGO,
  image: (faker) => `https://loremflickr.com/640/480/construction?lock=${faker.number.int(99_999)}`,
  // The kind of the file stays, because renaming a file keeps what stands after the dot.
  'image-file-name': (faker, real) => faker.system.commonFileName(/\.(\w+)$/.exec(real)?.[1] ?? 'png'),
} satisfies Record<string, Generate>;

/** Made-up values that several real ones may share. Users also type these names themselves, and all companies get one logo. */
export const ORDINARY_NAMES: ReadonlySet<unknown> = new Set([
  FALLBACK_LOGO,
  ...BASE_MATERIAL_NAMES,
  ...COST_CLASSIFICATION_NAMES,
  ...REVENUE_ITEM_NAMES,
]);

export type FakeKind = keyof typeof FAKE_KINDS;

export function isFakeKind(kind: string): kind is FakeKind {
  return Object.hasOwn(FAKE_KINDS, kind);
}

const COLUMN_KINDS = new Map<string, FakeKind>([
  ['planner_name', 'name'],
  ['project_manager_name', 'name'],
  ['driver_name', 'name'],
  ['contractor_name', 'name'],
  ['nickname', 'name'],
  ['user_name', 'name'],
  ['customer_name', 'company-name'],
  ['broker_name', 'company-name'],
  ['trucker_name', 'company-name'],
  ['project_revenue_item_name', 'project-revenue-item-name'],
  ['project_cost_classification_name', 'project-cost-classification-name'],
]);

/** Returns the kind of made-up value for a summary's column. If none is known, returns the column's own name. */
export function getNameFakerType(column: string): string {
  return COLUMN_KINDS.get(underscore(column)) ?? column;
}
