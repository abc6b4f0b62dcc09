import { fsyncSync } from 'node:fs';
import type { PGlite } from '@electric-sql/pglite';
import { NodeFS } from '@electric-sql/pglite/nodefs';

interface Flujo {
  /** The system's own descriptor. */
  nfd?: number;
  node: { isFolder: boolean };
}

/** WebAssembly's number for a failure of the device. */
const EIO = 29;

function fsync({ nfd, node }: Flujo): number {
  if (nfd === undefined || (node.isFolder && process.platform === 'win32')) return 0;
  try {
    fsyncSync(nfd);
    return 0;
  } catch {
    return EIO;
  }
}

/** The embedded PostgreSQL's folder. As it comes, it answers every `fsync` without asking the disk. */
export class CarpetaQueAsienta extends NodeFS {
  override async init(pg: PGlite, opciones: Parameters<NodeFS['init']>[1]) {
    const { emscriptenOpts } = await super.init(pg, opciones);
    emscriptenOpts.preRun?.push((modulo) => {
      Object.assign((modulo as unknown as { NODEFS: { stream_ops: object } }).NODEFS.stream_ops, {
        fsync,
      });
    });
    return { emscriptenOpts };
  }
}
