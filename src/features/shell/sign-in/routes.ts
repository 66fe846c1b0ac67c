import { mount } from '@core/router/tree/mount';

export const routes = mount('', {
  login: {
    title: 'Sign In',
    layout: () => import('./screens/login.view'),
    page: () => import('./screens/request-code.view'),
  },
  'login.contact-method': () => import('./screens/request-code.view'),
  'login.code-sent': () => import('./screens/code-sent.view'),
  logout: { title: 'Log Out', page: () => import('./screens/logout.view') },
});
