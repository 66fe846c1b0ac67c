import { createContext } from 'react';
import type { Route } from './route';

export const RouteContext = createContext<Route | undefined>(undefined);
