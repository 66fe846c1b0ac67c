import type { ComponentType } from 'react';
import { Route, type RouteClass } from './route';
import { routeClassOf } from './route-view';
import type { RouteNode } from './tree/route-node';

const RETRY_DELAYS_MS = [250, 1000];

/** The code of a screen could not be loaded. The device is offline, or a newer version has replaced the file. */
export class ScreenLoadError extends Error {
  override name = 'ScreenLoadError';

  constructor(cause: unknown) {
    super('This page could not be loaded. Check your connection.', { cause });
  }
}

export interface LoadedScreen {
  RouteClass: RouteClass;
  View?: ComponentType;
}

export async function loadScreen(node: RouteNode): Promise<LoadedScreen> {
  if (!node.load) return { RouteClass: Route };

  const loaded = await withRetries(node.load);
  const exported: unknown[] = isComponentOrClass(loaded) ? [loaded] : Object.values(loaded);

  const views = exported.filter((value) => routeClassOf(value)) as ComponentType[];
  const routes = exported.filter(isRouteClass);
  const [only, another] =
    [views, routes, exported.filter(isComponentOrClass)].find((list) => list.length > 0) ?? [];
  if (!only || another) throw new Error(`The module of ${node.name} must export one view or one route`);

  return isRouteClass(only)
    ? { RouteClass: only }
    : { RouteClass: routeClassOf(only) ?? Route, View: only as ComponentType };
}

async function withRetries(load: () => Promise<object>, delays = RETRY_DELAYS_MS): Promise<object> {
  try {
    return await load();
  } catch (cause) {
    const [delay, ...later] = delays;
    if (delay === undefined) throw new ScreenLoadError(cause);

    await new Promise((resolve) => setTimeout(resolve, delay));
    return withRetries(load, later);
  }
}

function isRouteClass(value: unknown): value is RouteClass {
  return typeof value === 'function' && value.prototype instanceof Route;
}

function isComponentOrClass(value: unknown): value is object {
  return typeof value === 'function' || (typeof value === 'object' && value !== null && '$$typeof' in value);
}
