import { createContext } from 'react';
import type { Route } from './route';

/** The route whose view is being drawn. */
export const RouteContext = createContext<Route | undefined>(undefined);
