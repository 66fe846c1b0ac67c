import { resource } from '@demo/engine/resource';

export const inspectionRejections = resource('material-transaction-inspection-rejections', {
  required: ['material-transaction-inspection', 'unit-of-measure', 'quantity'],
  onCreate: (rejection, { user }) => rejection.set({ 'rejected-by-name': user.text('name') }),
});
