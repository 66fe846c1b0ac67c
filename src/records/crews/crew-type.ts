/** What a requirement, a resource or a classification is of. The server calls one person of it a `laborer`. */
export type CrewType = 'labor' | 'equipment';
