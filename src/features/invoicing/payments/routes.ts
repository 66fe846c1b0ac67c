import { mount } from '@core/router/tree/mount';
import { TRUCKER } from '@session/navigation/perspectives';

export const routes = mount(TRUCKER, {
  payments: {
    title: 'Payments',
    layout: () => import('./screens/payments.route'),
    page: () => import('./screens/payments.view'),
    sidebar: { icon: 'dollar-sign', rights: ['isManagerOfTrucker'] },
  },
  'payments.balance': { title: 'Balance', page: () => import('./screens/balance.view') },
  'payments.show': () => import('./screens/payment.view'),
});
