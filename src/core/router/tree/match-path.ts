import type { Params } from '../route-name';
import { paramNameOf, type RouteNode } from './route-node';

interface Match {
  node: RouteNode;
  params: Params;
}

/** Returns the route of a path. Fixed text is preferred to an id, and an id to a route that takes any path. */
export function matchPath(root: RouteNode, path: string): Match | undefined {
  return matchBelow(root, path.split('/').filter(Boolean), {});
}

function matchBelow(parent: RouteNode, parts: readonly string[], params: Params): Match | undefined {
  if (parent.children.size === 0) return parts.length === 0 ? { node: parent, params } : undefined;

  for (const child of [...parent.children.values()].toSorted((a, b) => looseness(a) - looseness(b))) {
    const step = consume(child.segments, parts);
    const match = step && matchBelow(child, step.rest, { ...params, ...step.params });
    if (match) return match;
  }
  return undefined;
}

function consume(segments: readonly string[], parts: readonly string[]) {
  const params: Record<string, string> = {};

  for (const [index, segment] of segments.entries()) {
    const part = parts[index];
    const name = paramNameOf(segment);
    if (part === undefined || (!name && part !== segment)) return undefined;

    if (name && segment.startsWith('*'))
      return { params: { ...params, [name]: parts.slice(index).join('/') }, rest: [] };
    if (name) params[name] = decode(part);
  }
  return { params, rest: parts.slice(segments.length) };
}

function looseness({ segments: [first = ''] }: RouteNode): number {
  if (first.startsWith('*')) return 2;
  return first.startsWith(':') ? 1 : 0;
}

function decode(part: string): string {
  try {
    return decodeURIComponent(part);
  } catch {
    // The address has a "%" that encodes nothing. Treat it as text.
    return part;
  }
}
