import { runnerImport } from 'vite'

// Node.js itself doesn't read TypeScript yet.
await runnerImport('./bench/bench.ts')
