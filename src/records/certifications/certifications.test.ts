import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test('only a branch manager may choose every status, and nobody any before they are known', async () => {
  const { store, networkIdle } = await startServices();
  const certification = store.create('certification', { status: 'approved' });
  expect(certification.newStatuses).toEqual([]);

  await networkIdle();
  await expect.poll(() => certification.newStatuses).toEqual(['editing', 'submitted']);
  expect(certification.isStatusIncludedInNewStatuses).toBe(false);

  certification.isSessionUserManagerOfBranch = true;
  expect(certification.isStatusIncludedInNewStatuses).toBe(true);
});

test('a certification needs a known status, and an expiry where its type asks for one', async () => {
  const { store } = await startServices();
  const certificationType = await store.find('certification-type', '1');
  const certification = store.create('certification', {
    certificationType,
    certifies: await store.find('trucker', '1'),
  });

  await certification.validations.validate();
  expect(certification.validations.messages).toEqual([
    'Expires at is required for this type of certification.',
  ]);

  certificationType.requiresExpiration = false;
  expect(await certification.validations.validate()).toBe(true);

  certification.status = 'framed';
  expect(await certification.validations.validate()).toBe(false);
});

test('a certification type applies to, and is required by, only what the server allows', async () => {
  const { store } = await startServices();
  const type = store.create('certification-type', {
    name: 'Permit',
    brokerId: '1',
    canBeRequirementOf: ['Job'],
  });
  expect(await type.validations.validate()).toBe(false);

  type.canApplyTo = 'Trucker';
  expect(await type.validations.validate()).toBe(true);

  type.canBeRequirementOf = ['Job', 'Tractor'];
  await type.validations.validate();
  expect(type.validations.messages).toEqual(['Requirements must have valid types']);
});
