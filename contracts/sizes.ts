/**
 * Binary units, counted in bytes: 1,048,576 and 1,073,741,824.
 */
export const MIB = 1024 * 1024;
export const GIB = 1024 * MIB;
