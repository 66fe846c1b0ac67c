import { spawn } from '@core/tasks/spawn';
import { isSettingValueFromOrganization } from '@spare/records/settings/is-setting-value-from-organization';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test('a customer inherits what its own setting leaves blank, and false is its own value', async () => {
  const { store } = await startServices({
    prepare({ db }) {
      db.get('customer-settings', 1).set({ 'notify-job-production-plan-time-card-approver': false });
      db.get('broker-settings', 1).set({ 'audit-time-card-approvals-start-on': null });
    },
  });
  const customer = await store.find('customer', '1');
  const isInherited = (attribute: string) =>
    spawn(customer, () => isSettingValueFromOrganization(customer, attribute));

  expect(customer).toMatchObject({
    defaultTimeCardApprovalProcess: 'admin',
    notifyJobProductionPlanTimeCardApprover: false,
  });
  expect(await isInherited('defaultTimeCardApprovalProcess')).toBe(true);
  expect(await isInherited('notifyJobProductionPlanTimeCardApprover')).toBe(false);
  expect(await isInherited('auditTimeCardApprovalsStartOn')).toBe(false);
});

test('saving an organization does not turn inherited values into its own', async () => {
  const { store, demo } = await startServices();
  const customer = await store.find('customer', '1');
  await customer.save();

  expect(JSON.stringify(demo.requests.at(-1)?.body)).not.toContain('default-time-card-approval-process');
});
