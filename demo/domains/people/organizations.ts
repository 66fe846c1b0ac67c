import type { Row } from '@demo/database/row';
import { resource, type Rules } from '@demo/engine/resource';
import { dasherize } from '@lib/text/casing';
import { formatPhoneNumber } from '@lib/text/format-phone-number';
import { isBlank } from '@lib/values/presence';
import {
  BROKER_SETTING_FIELDS,
  CUSTOMER_SETTING_FIELDS,
  TRUCKER_SETTING_FIELDS,
} from '@records/settings/setting-fields';
import { teamMemberOptionsOf } from './members';
import { addSetting } from './organizations.seed';

export const organizations = resource('organizations', {
  meta: { team_member_options: teamMemberOptionsOf },
});

export const brokers = resource(
  'brokers',
  companyRules('broker', BROKER_SETTING_FIELDS, {
    'center-latitude': (broker) => broker.get('company-address-latitude'),
    'center-longitude': (broker) => broker.get('company-address-longitude'),
    'controlled-customers': (broker) => broker.many('customers').filter(isControlled),
    'controlled-truckers': (broker) => broker.many('truckers').filter(isControlled),
  }),
);

export const customers = resource(
  'customers',
  companyRules('customer', CUSTOMER_SETTING_FIELDS, {
    'dispatch-phone-number-formatted': (customer) =>
      formatPhoneNumber(customer.text('dispatch-phone-number')),
  }),
);

export const truckers = resource('truckers', companyRules('trucker', TRUCKER_SETTING_FIELDS));

export const developers = resource('developers', {
  computed: { 'is-prevailing-wage': (developer) => developer.flag('is-prevailing-wage-explicit') },
});

export const truckerInsurances = resource('trucker-insurances', {
  computed: { 'phone-number-formatted': (insurance) => formatPhoneNumber(insurance.text('phone-number')) },
});

function isControlled(organization: Row): boolean {
  return organization.flag('is-controlled-by-broker');
}

function companyRules(kind: string, settings: object, computed: Rules['computed'] = {}): Rules {
  const ownOrBranchValue = (key: string) => (company: Row) => {
    const own = company.one(`${kind}-setting`)?.get(key);
    return isBlank(own) && kind !== 'broker' ? company.one('broker')?.get(key) : own;
  };
  const keys = Object.keys(settings).map(dasherize);

  return {
    computed: {
      ...Object.fromEntries(keys.map((key) => [key, ownOrBranchValue(key)])),
      'phone-number-formatted': (company) => formatPhoneNumber(company.text('phone-number')),
      ...computed,
    },
    meta: { logo_svg: (company) => company.one(`${kind}-setting`)?.get('logo-svg') ?? null },
    defaults: { 'is-active': true },
    required: ['company-name'],
    onCreate: addSetting,
    dependents: [`${kind}-setting`],
  };
}
