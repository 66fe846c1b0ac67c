import { createContext, use } from 'react';
import type { App, ServiceClass } from './app';

export const AppContext = createContext<App | null>(null);

export function useApp(): App {
  const app = use(AppContext);
  if (!app) throw new Error('This view is rendered outside an application');
  return app;
}

export function useService<T extends object>(Class: ServiceClass<T>): T {
  return useApp().use(Class);
}
