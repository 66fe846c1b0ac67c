import { addSetting } from '@demo/domains/people/organizations.seed';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';

const COPIED = [
  'company-name',
  'company-address',
  ...['formatted', 'latitude', 'longitude', 'place-id', 'time-zone-id'].map(
    (part) => `company-address-${part}`,
  ),
  'default-time-zone-id',
];

/** Creates the company when its application is approved, and returns the company's id. */
function approvalsOf(kind: 'customer' | 'trucker', standing: Record<string, boolean>) {
  return resource(`${kind}-application-approvals`, {
    onCreate(approval, { db }) {
      const application = db.find(`${kind}-applications`, approval.text(`${kind}-application-id`));
      if (!application) throw invalid({ [`${kind}-application-id`]: 'must name an application' });

      const company = db.add(`${kind}s`, {
        ...Object.fromEntries(COPIED.map((key) => [key, application.get(key)])),
        ...standing,
        broker: application.one('broker'),
      });

      addSetting(company);
      approval.set({ [`${kind}-id`]: company.id });
    },
  });
}

export const applicationApprovals = [
  approvalsOf('customer', { 'is-active': true }),
  approvalsOf('trucker', { 'is-active': true, 'is-managed': true }),
];
